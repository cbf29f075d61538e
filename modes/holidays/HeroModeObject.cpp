#include "engine/screen/Image.h"
#include "save/events/NewHero.h"

namespace {
// Shows the medal of the hero that is featured this week.
class HeroModeObject : public Component {
    void OnEnable() override { Get<Image>()->SetPicture("HeroModeMedal/" + NameOf(Utils::GetBannerHeroWeek())); }
};
COMPONENT(HeroModeObject)
}  // namespace
