#include "engine/screen/Image.h"
#include "save/events/NewHero.h"

namespace {
// Makes its picture the medal of the hero on the week's banner. Where he has none, the plain medal stays.
class HeroModeObject : public Component {
    void OnEnable() override { Get<Image>()->SetPicture("HeroModeMedal/" + NameOf(Utils::GetBannerHeroWeek())); }
};
COMPONENT(HeroModeObject)
}  // namespace
