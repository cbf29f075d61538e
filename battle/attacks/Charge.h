#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// What ends in a blast, and perhaps in fire: a bomb that waits for somebody, a rocket or a meteor that arrives.
class Charge : public Component, public Strike {
public:
    const Template *blast = nullptr, *fire = nullptr;
    FIELDS(blast, fire)
    ACTIONS(OnTouch)
    Callback<const Point&> OnExploded;  // only for this life

    // One of these looks, there.
    static Charge& Spawn(const Template& source, Point position, const Strike& strike, float size = 1);
    // It leaves a fire of that damage and size too.
    void LeaveFire(float damage, float size, float duration);
    // Goes off there.
    void FlyTo(Point position, float speed);
    // Lies there as a bomb: it goes off when somebody touches it, and after some seconds anyway. Heroes feel less of
    // it.
    void WaitAsBomb(float fuseTime);

private:
    void OnTouch(Collider& other);
    Routine Waiting(float fuseTime);
    void Explode();

    float fireDamage = 0, fireSize = 1, fireSeconds = 0;
};
