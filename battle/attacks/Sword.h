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
    Callback<const Point&> Gone;  // hears where this flight has ended

    struct Flight {
        float Speed = 15;
        float Seconds = 2;      // until it is gone
        float Fire = 0;         // times its damage, for the flames on its way
        float FireSeconds = 1;  // how long each of them burns
        bool Bounces = false;   // at the edges of what the player sees
        bool Hunts = false;     // goes from one enemy to the next by itself
    };
    // A new one of that size, not yet drawn.
    static Sword& Load(const Template& looks, float size);
    // It is turned to its target; without one it keeps the way it looks.
    void Draw(const Strike& strike, Vec beside, Ref<Collider> target, const Flight& how);

protected:
    void OnDisable() override { Gone(Owner().WorldPosition()); }

private:
    Routine Course(Vec beside, Ref<Collider> target, Flight how);
    Routine Hunt(float speed);
    Routine Circle(Ref<Collider> prey, float speed);
    std::vector<Ref<Collider>> Prey() const;
};
