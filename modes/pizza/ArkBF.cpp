#include "battle/map/HitAnimation.h"
#include "battle/map/SupportPlane.h"
#include "modes/pizza/PowerUp.h"
#include "save/Tuning.h"

namespace {
// A crate with a power-up in the pizza battle. After landing, it is an obstacle until several hits break it.
class ArkBF : public Ark {
public:
    Object* content = nullptr;
    Object* objHit = nullptr;  // collider that blocks the hero and receives hits
    FIELDS(content, objHit)

    void Hit(DamageData) override {
        remainingHits--;
        if (remainingHits > 0) PlayHitAnimation(*content);
        else Break();
    }

private:
    void SetLanded(bool isLanded) override {
        objHit->SetActive(isLanded);
        remainingHits = Tuning().LifeArkSupport;
    }

    void DropContent(Point position) override {
        for (const PowerUp& powerUp : PowerUp::GetAll())
            if (powerUp.Loot.Type == HiddenLoot.Type) powerUp.DropNear(position);
    }

    int remainingHits = 0;  // number of hits after which the crate breaks
};
COMPONENT(ArkBF, Ark);
}  // namespace
