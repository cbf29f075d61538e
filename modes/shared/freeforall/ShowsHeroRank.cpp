#include "battle/fighters/Hero.h"
#include "modes/shared/freeforall/PlaceMedal.h"

namespace {
// Shows the hero's rank on the medal inside this object. Dead heroes have no medal.
class ShowsHeroRank : public Component {
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        medal = Owner().FindComponentInChildren<PlaceMedal>();
    }
    void LateUpdate() override { medal->SetRank(hero->IsDead() ? PlaceMedal::NoRank : hero->Top); }

    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
};
COMPONENT(ShowsHeroRank);
}  // namespace
