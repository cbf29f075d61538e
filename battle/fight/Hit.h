#pragma once
#include "engine/world/Object.h"

class Human;
struct LootData;

// What a thing in the battle is to others, and what kind of thing an effect comes from.
ENUM(ObjectTag, None = 0, Hero = 1, Enemy = 2, Petro = 3, Fire = 4, Box = 7, Hit = 8, Swamp = 9, IceSlow = 10,
     SlowWeb = 11, Substitute = 20, SpecialNuclear = 21, SpecialFreeze = 22, Bounce = 23, BounceBoss = 24)

// One hit. It travels by value: whoever takes it may change his copy, never the attacker's.
struct DamageData {
    ObjectTag Agent = ObjectTag::None;
    float Value = 0;             // before the critical roll
    bool IsCrit = false;         // set by the last roll
    bool IsDirect = true;        // gives a hero a moment of immunity
    bool IsFlash = true;         // the target flashes white
    bool IsFlame = false;        // enemies feel flames only every 0.45 s, and nothing else in between
    bool IsInescapable = false;  // but that: a blast that comes only once
    Ref<Human> Source;           // who is credited, and never hurt by it
    float RateCrit = 0;          // percent
    float DmgCrit = 0;           // percent of Value: 150 is one and a half times
    float RealDmg = 0;           // what the last roll made of Value

    // Rolls for a critical hit and gives what the target loses. Without a chance of its own it stays what it was.
    float GetRealValueDmg();
};

// Takes a share of the move speed away. A fighter bears one slow of each agent.
struct SlowData {
    ObjectTag Agent = ObjectTag::None;
    float Percent = 0;      // .5 is half the speed
    bool IsSwitch = false;  // lasts until it is taken away, as when leaving an area
    float Duration = -1;    // seconds; 0 or less never runs out
    bool IsColor = false;   // tints blue
};

// A push away from a place.
struct ExplosionForceData {
    ObjectTag Agent = ObjectTag::None;
    Point Form;       // where it burst
    float Value = 0;  // strength
    Ref<Human> Source;
};

// Whatever can be struck. Colliders lead to it: the object itself or the nearest above. It takes hits, and is left cold
// by all else unless it says what that does to it.
struct IHit {
    virtual void Hit(DamageData damage) = 0;
    virtual void Freeze(float duration, ObjectTag agent) {}
    virtual void Stun(float duration) {}
    // For a while; heat is how many times the usual burn a hero feels.
    virtual void Burn(float damageFactor, Human* source) {}
    virtual void ExplosionForce(const ExplosionForceData& force) {}
    virtual void AddSlow(const SlowData& slow) {}
    // Ends the one slow of that agent, if there is one.
    virtual void RemoveSlow(ObjectTag agent) {}
};
struct ILoot {
    virtual void Loot(const LootData& loot) = 0;
};
// What stands in the way and gives in to one charge, however many hits it would bear.
struct IBreak {
    virtual void OnBreak(DamageData damage) = 0;
};

// Who fights for somebody: that one's attacks leave him alone.
struct ISide {
    virtual bool IsAllyOf(const Human* fighter) const = 0;
};
