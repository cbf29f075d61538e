#include "engine/screen/Image.h"
#include "save/events/NewHero.h"

namespace {
// Replaces the picture by the medal of this week's banner hero. Heroes without a medal of their own keep the default
// picture.
class HeroModeObject : public Component {
    void OnEnable() override { Get<Image>()->SetPicture("HeroModeMedal/" + NameOf(Utils::GetBannerHeroWeek())); }
};
COMPONENT(HeroModeObject)
}  // namespace
