#include "battle/fighters/Hero.h"
#include "modes/shared/freeforall/PlaceMedal.h"

namespace {
// Keeps an object above the head or below the feet of a hero that grows. If the object contains a medal, shows the
// hero's rank.
class Overhead : public Component {
public:
    float Head = 1.2f, Feet = -.8f;  // distance from the center to the head and to the feet of a hero of normal size
    FIELDS(Head, Feet)

private:
    void OnWake() override {
        hero = Owner().FindComponentInParents<Hero>();
        medal = Owner().FindComponentInChildren<PlaceMedal>();
        initialY = Owner().Position.Y;
    }

    void LateUpdate() override {
        const float heroGrowth = hero->giantation->Scale.Y - 1;
        const bool isAboveHero = initialY > 0;
        Owner().Position.Y = initialY + (isAboveHero ? Head : Feet) * heroGrowth + GetCrownOffset();
        if (medal) medal->SetRank(hero->IsDead() ? PlaceMedal::NoRank : hero->Top);
    }

    // Returns how much an object above the hero must move up to leave space for the titan's crown.
    float GetCrownOffset() const {
        constexpr float crownHeight = .55f;
        const bool isAboveHero = initialY > 0;
        return hero->IsTitan && isAboveHero ? crownHeight : 0;
    }

    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
    float initialY = 0;
};
COMPONENT(Overhead);
}  // namespace
