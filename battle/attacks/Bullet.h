#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// Flies straight on and strikes whom it touches, so many of them.
//
//     Max/Bullet   Bullet  Area .2 sees=HitEnemy,HitHero enter=OnTouch  AutoDestroyObject 1
class Bullet : public Component, public Strike {
public:
    ACTIONS(OnTouch)
    static constexpr int UnlimitedHits = 1'000'000;
    Callback<Collider&> OnHit;        // hears whom it has struck; only for this flight
    Callback<Bullet&> OnFlightEnded;  // its last hit or its time has ended this flight

    // One of these looks, there.
    static Bullet& Spawn(const Template& source, Point position, const Strike& strike, int maxHits, float size = 1);
    // A new flight, with what it does and to how many.
    void Set(const Strike& strike, int maxHits);
    // So many it can still strike.
    int GetRemainingHits() const { return remainingHits; }
    // Sets out that way. What of it is called "upright" never flies upside down.
    void Fly(float angle, float speed);
    // It is spent after so many seconds, if not before.
    void EndAfter(float duration) { Run(EndFlightAfter(duration)); }

private:
    void OnTouch(Collider& other);
    Routine EndFlightAfter(float duration);
    void EndFlight();

    int remainingHits = 0;
};
