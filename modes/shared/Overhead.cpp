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
        constexpr float crownHeight = .55f;
        bool isAbove = initialY > 0;
        float growth = hero->giantation->Scale.Y - 1;
        float crownOffset = hero->IsTitan && isAbove ? crownHeight : 0;
        Owner().Position.Y = initialY + (isAbove ? Head : Feet) * growth + crownOffset;
        if (medal) medal->SetRank(hero->IsDead() ? -1 : hero->Top);
    }

    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
    float initialY = 0;
};
COMPONENT(Overhead)
}  // namespace
