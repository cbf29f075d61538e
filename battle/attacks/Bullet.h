#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// A shot that flies in a straight line and strikes a limited number of targets. The template of a bullet also needs an
// Area, which calls OnTouch() for each target that the bullet touches.
class Bullet : public Component, public Strike {
public:
    ACTIONS(OnTouch)
    static constexpr int UnlimitedHits = 1'000'000;
    Callback<Collider&> OnHit;        // called for each target; cleared at the start of each flight
    Callback<Bullet&> OnFlightEnded;  // called after the last hit or when the time is over

    // Spawns a bullet. Call Fly() to start its flight.
    static Bullet& Spawn(const Template& bulletTemplate, Point position, const Strike& strike, int maxHits,
                         float size = 1);
    // Prepares a new flight that can hit up to `maxHits` targets.
    void Set(const Strike& strike, int maxHits);
    // Returns how many targets the bullet can still hit.
    int GetRemainingHits() const { return remainingHits; }
    // Starts the flight. A child object named "upright" is mirrored when the bullet flies to the left, so that it is
    // never upside down.
    void Fly(float angle, float speed);
    // Ends the flight after `duration` seconds, unless it has already ended.
    void LimitFlightDuration(float duration) { Run(EndFlightAfter(duration)); }

private:
    void OnTouch(Collider& other);
    Routine EndFlightAfter(float duration);
    void EndFlight();

    int remainingHits = 0;
};
