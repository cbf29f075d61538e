#include "engine/screen/Image.h"
#include "save/events/NewHero.h"

namespace {
// Shows the medal of the hero that is featured this week.
class HeroModeObject : public Component {
    void OnEnable() override {
        GetComponent<Image>()->SetPicture("HeroModeMedal/" + GetEnumName(Utils::GetBannerHeroWeek()));
    }
};
COMPONENT(HeroModeObject);
}  // namespace
