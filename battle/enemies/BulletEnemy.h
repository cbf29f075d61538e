#pragma once
#include <functional>

#include "battle/fight/Strike.h"

// A projectile that an enemy fires. It flies in a straight line and damages the first target that it touches. The
// template of a projectile also needs an Area, which calls HitEnter2D() for each target that the projectile touches.
class BulletEnemy : public Component, public Strike {
public:
    bool Pierces = false;  // whether the shot flies on after it hits a target
    std::string Sound;     // played when the shot is fired
    FIELDS(Pierces, Sound, Freeze, Stun, Burn)
    ACTIONS(HitEnter2D)

    // Flies in a straight line. With a speed of 0, the shot stays where it is.
    void Fly(float angle, float speed);
    // Flies to `position` and disappears there. Calls `onArrival` first, if it is set.
    void FlyTo(Point position, float speed, std::function<void()> onArrival = {});

protected:
    virtual void HitEnter2D(Collider& touchedTarget);
};
