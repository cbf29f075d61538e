#pragma once
#include <functional>

#include "battle/fight/Strike.h"

// What enemies shoot. It flies straight on, strikes whom it touches, and is gone with that.
//
//     Enemy/Dart    BulletEnemy  Area .2 sees=HitHero,HitSubtitute,Object enter=HitEnter2D  AutoDestroyObject 5
class BulletEnemy : public Component, public Strike {
public:
    bool Pierces = false;  // flies on through whom it hits
    std::string Sound;     // heard as it flies off
    FIELDS(Pierces, Sound, Freeze, Stun, Burn)
    ACTIONS(HitEnter2D)

    // Sets out that way. Without a speed it lies where it is.
    void Fly(float angle, float speed);
    // Flies to a place instead. Only there does it come to an end, and to what shall happen then.
    void FlyTo(Point position, float speed, std::function<void()> callback);

protected:
    virtual void HitEnter2D(Collider& other);
};
