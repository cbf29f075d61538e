#include "battle/fight/Hit.h"
#include "battle/map/HitAnimation.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// An obstacle that breaks after several hits, or immediately when an enemy charges into it.
class Fence : public Component, public IHit, public IBreak {
public:
    Object* content = nullptr;
    const Template* burst = nullptr;
    FIELDS(content, burst)

    void Hit(DamageData damage) override {
        remainingHits--;
        if (remainingHits > 0) PlayHitAnimation(*content);
        else OnBreak(damage);
    }

    void OnBreak(DamageData) override {
        if (!IsActive()) return;
        Pool::Spawn(*burst, *Owner().Parent()).SetWorldPosition(Owner().WorldPosition());
        Sound::Play("hit", Owner());
        Pool::Release(Owner());
    }

protected:
    void OnEnable() override { remainingHits = Tuning().LifeFence; }

private:
    int remainingHits = 0;
};
COMPONENT(Fence);
