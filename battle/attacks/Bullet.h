#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// Flies straight on and strikes whom it touches, so many of them.
//
//     Max/Bullet   Bullet  Area .2 sees=HitEnemy,HitHero enter=OnTouch  AutoDestroyObject 1
class Bullet : public Component, public Strike {
public:
    ACTIONS(OnTouch)
    static constexpr int Everybody = 1'000'000;
    Callback<Collider&> HitCallback;  // hears whom it has struck; only for this flight
    Callback<Bullet&> Spent;          // its last hit or its time has ended this flight

    // One of these looks, there.
    static Bullet& Load(const Template& looks, Point where, const Strike& strike, int targets, float size = 1);
    // A new flight, with what it does and to how many.
    void Set(const Strike& strike, int targets);
    // So many it can still strike.
    int HitsLeft() const { return left; }
    // Sets out that way. What of it is called "upright" never flies upside down.
    void Fly(float degrees, float speed);
    // It is spent after so many seconds, if not before.
    void EndAfter(float seconds) { Run(Ending(seconds)); }

private:
    void OnTouch(Collider& who);
    Routine Ending(float seconds);
    void End();

    int left = 0;
};
