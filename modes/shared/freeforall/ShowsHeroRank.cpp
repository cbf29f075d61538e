#include "battle/fighters/Hero.h"
#include "modes/shared/freeforall/PlaceMedal.h"

namespace {
// Shows the hero's rank on the medal inside this object, until the hero disappears after the death.
class ShowsHeroRank : public Component {
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        medal = Owner().FindComponentInChildren<PlaceMedal>();
    }
    void LateUpdate() override { medal->SetRank(hero->content->IsActive() ? hero->Top : PlaceMedal::NoRank); }

    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
};
COMPONENT(ShowsHeroRank);
}  // namespace
