#include "engine/screen/Image.h"
#include "save/events/NewHero.h"

namespace {
// Shows the medal of this week's banner hero. Heroes without their own medal keep the default picture.
class HeroModeObject : public Component {
    void OnEnable() override { Get<Image>()->SetPicture("HeroModeMedal/" + NameOf(Utils::GetBannerHeroWeek())); }
};
COMPONENT(HeroModeObject)
}  // namespace
