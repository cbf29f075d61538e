#pragma once
#include "battle/attacks/Bullet.h"
#include "engine/world/Template.h"

// A sword that stands beside its fighter for a moment and then flies through everybody on its way.
//
//     Ability/Sword   Sword flamePrb=Sword/Flame  Area .4 sees=HitEnemy,HitHero enter=OnTouch
class Sword : public Bullet {
public:
    const Template* flamePrb = nullptr;  // what it leaves behind when it burns
    float Ready = .35f;                  // seconds before it flies
    float Wander = 5;                    // how far it strays from a lonely enemy when it hunts
    FIELDS(flamePrb, Ready, Wander)
    Callback<const Point&> OnDisappeared;  // hears where this flight has ended

    struct FlightParams {
        float Speed = 15;
        float Duration = 2;              // until it is gone
        float FireDamageFactor = 0;      // times its damage, for the flames on its way
        float FireDuration = 1;          // how long each of them burns
        bool BouncesAtViewEdge = false;  // at the edges of what the player sees
        bool HuntsEnemies = false;       // goes from one enemy to the next by itself
    };
    // A new one of that size, not yet drawn.
    static Sword& Spawn(const Template& source, float size);
    // It is turned to its target; without one it keeps the way it looks.
    void Launch(const Strike& strike, Vec offset, Ref<Collider> target, const FlightParams& params);

protected:
    void OnDisable() override { OnDisappeared(Owner().WorldPosition()); }

private:
    Routine RunFlight(Vec offset, Ref<Collider> target, FlightParams params);
    Routine HuntEnemies(float speed);
    Routine FlyAroundTarget(Ref<Collider> target, float speed);
    std::vector<Ref<Collider>> FindEnemiesToHunt() const;
};
