#pragma once
#include <functional>

#include "battle/fight/Strike.h"

// A projectile that an enemy fires. It flies in a straight line and damages the first target that it touches.
//
// Usage in a template:
//
//     Enemy/Dart    BulletEnemy  Area .2 sees=HitHero,HitSubtitute,Object enter=HitEnter2D  AutoDestroyObject 5
class BulletEnemy : public Component, public Strike {
public:
    bool Pierces = false;  // whether the shot flies on after it hits a target
    std::string Sound;     // played when the shot is fired
    FIELDS(Pierces, Sound, Freeze, Stun, Burn)
    ACTIONS(HitEnter2D)

    // Flies in a straight line. With a speed of 0, the shot stays where it is.
    void Fly(float angle, float speed);
    // Flies to `position`, then calls `onArrival`, unless it is empty, and releases the shot.
    void FlyTo(Point position, float speed, std::function<void()> onArrival = {});

protected:
    virtual void HitEnter2D(Collider& other);
};
