#include "battle/fighters/Hero.h"
#include "modes/shared/freeforall/PlaceMedal.h"

namespace {
// What hangs over a hero's head or lies below his feet stays there as he grows. If it is a medal it shows his place.
class Overhead : public Component {
public:
    float Head = 1.2f, Feet = -.8f;  // where the usual figure ends, from his middle
    FIELDS(Head, Feet)

private:
    void OnWake() override {
        hero = Owner().FindInParents<Hero>();
        medal = Owner().FindInChildren<PlaceMedal>();
        usual = Owner().Position.Y;
    }

    void LateUpdate() override {
        constexpr float crownHeight = .55f;
        bool isAbove = usual > 0;
        float grown = hero->giantation->Scale.Y - 1;
        float crown = hero->IsTitan && isAbove ? crownHeight : 0;
        Owner().Position.Y = usual + (isAbove ? Head : Feet) * grown + crown;
        if (medal) medal->SetTop(hero->IsDead() ? -1 : hero->Top);
    }

    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
    float usual = 0;
};
COMPONENT(Overhead)
}  // namespace
