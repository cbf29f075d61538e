#include "battle/fighters/Hero.h"
#include "modes/shared/freeforall/PlaceMedal.h"

namespace {
// What hangs over a hero's head stays there as he grows. If it is a medal it shows his place.
class Overhead : public Component {
public:
    float Head = 1.2f;  // how far above his middle the usual figure ends
    FIELDS(Head)

private:
    void OnWake() override {
        hero = Owner().GetAbove<Hero>();
        medal = Owner().GetBelow<PlaceMedal>();
        usual = Owner().Position.Y;
    }

    void LateUpdate() override {
        constexpr float crown = .55f;
        float size = hero->giantation->Scale.Y;
        Owner().Position.Y = usual + Head * (size - 1) + (hero->IsTitan ? crown : 0);
        if (medal) medal->SetTop(hero->IsDead() ? -1 : hero->Top);
    }

    Hero* hero = nullptr;
    PlaceMedal* medal = nullptr;
    float usual = 0;
};
COMPONENT(Overhead)
}  // namespace
