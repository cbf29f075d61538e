#pragma once
#include "battle/attacks/Bullet.h"
#include "engine/world/Template.h"

// A sword that waits beside its fighter for a moment and then flies through all targets on its way. The template of a
// sword also needs an Area, which calls OnTouch() for each target that the sword touches.
class Sword : public Bullet {
public:
    const Template* flamePrb = nullptr;  // left behind by a burning sword
    float LaunchDelay = .35f;            // seconds before the flight
    float OvershootDistance = 5;         // distance that a hunting sword flies past a single enemy
    FIELDS(flamePrb, LaunchDelay, OvershootDistance)
    Callback<const Point&> OnDisappeared;  // called with the position at the end of the flight

    struct FlightParams {
        float Speed = 15;
        float Duration = 2;              // seconds, including `LaunchDelay`
        float FireDamageFactor = 0;      // multiplies the sword's damage for its flames; 0 = no flames
        float FireDuration = 1;          // seconds that each flame burns
        bool BouncesAtViewEdge = false;  // turns back at the edge of the visible area
        bool HuntsEnemies = false;       // flies from one enemy to the next
    };
    // Spawns a sword. Call Launch() to start it.
    static Sword& Spawn(const Template& swordTemplate, float size);
    // Starts the flight after `LaunchDelay` seconds. Until then, the sword stays beside its fighter and points at
    // `target`, unless `target` is nullptr.
    void Launch(const Strike& strike, Vec startOffset, Ref<Collider> target, const FlightParams& params);
    // Starts the flight in the direction in which the sword points.
    void LaunchWithoutTarget(const Strike& strike, Vec startOffset, const FlightParams& params) {
        Launch(strike, startOffset, nullptr, params);
    }

protected:
    void OnDisable() override { OnDisappeared(Owner().WorldPosition()); }

private:
    Routine RunFlight(Vec startOffset, Ref<Collider> target, FlightParams params);
    Routine HoverAndAim(Vec offsetFromFighter, Ref<Collider> target);
    void PlayLaunchSounds(bool isBurning);
    void StartFlameTrail(float damageFactor, float flameDuration);
    Routine KeepBouncingAtViewEdge();
    Routine HuntEnemies(float launchSpeed);
    Routine FlyThroughAll(std::vector<Ref<Collider>> enemies, float speed);
    Routine AttackSingleEnemy(Ref<Collider> enemy, float speed);
    std::vector<Ref<Collider>> FindEnemiesToHunt() const;
};
