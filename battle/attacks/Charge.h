#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// A bomb, rocket or meteor that explodes and can leave a fire.
class Charge : public Component, public Strike {
public:
    const Template *blast = nullptr, *fire = nullptr;
    FIELDS(blast, fire)
    ACTIONS(OnTouch)
    Callback<const Point&> OnExploded;  // called at the explosion; cleared when the charge is spawned again

    // Spawns a charge. Call FlyTo() or StartFuse() to start it.
    static Charge& Spawn(const Template& chargeTemplate, Point position, const Strike& strike, float size = 1);
    // Makes the explosion leave a fire. `damage` is the damage of the flames.
    void LeaveFireAfterExplosion(float damage, float size, float duration);
    // Flies to `position` and explodes there.
    void FlyTo(Point position, float speed);
    // Explodes when a target touches the bomb, or after `fuseTime` seconds.
    void StartFuse(float fuseTime);

private:
    void OnTouch(Collider& other);
    Routine ExplodeAfter(float fuseTime);
    void Explode();
    void SpawnFlamesAfterExplosion(Overlap& explosion);

    float fireDamage = 0, fireSize = 1, fireDuration = 0;
};
