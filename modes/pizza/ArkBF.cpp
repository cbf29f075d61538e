#include "battle/map/HitAnimation.h"
#include "battle/map/SupportPlane.h"
#include "modes/pizza/PowerUp.h"
#include "save/Tuning.h"

namespace {
// The crate of the pizza battle. Once it has landed it stands in the way, until some hits bring out its power-up.
class ArkBF : public Ark {
public:
    Object* content = nullptr;
    Object* objHit = nullptr;  // what stops the hero, takes hits and tells him so
    FIELDS(content, objHit)

    void Hit(DamageData) override {
        if (--life > 0) PlayHitAnimation(*content);
        else Break();
    }

private:
    void SetLanded(bool landed) override {
        objHit->SetActive(landed);
        life = Tuning().LifeArkSupport;
    }

    void DropContent(Point position) override {
        for (const PowerUp& power : PowerUp::GetAll())
            if (power.Loot.Type == HiddenLoot.Type) power.DropAt(position);
    }

    int life = 0;  // hits
};
COMPONENT(ArkBF, Ark)
}  // namespace
