#pragma once
#include "engine/world/Object.h"

class Human;
struct LootData;

// Tags of objects in a battle. Tags also identify the cause of damage and of slow effects.
ENUM(ObjectTag, None = 0, Hero = 1, Enemy = 2, Petro = 3, Fire = 4, Box = 7, Hit = 8, Swamp = 9, IceSlow = 10,
     SlowWeb = 11, Substitute = 20, SpecialNuclear = 21, SpecialFreeze = 22, Bounce = 23, BounceBoss = 24)

// A single hit. It is passed by value, so that the target can change its copy.
struct DamageData {
    ObjectTag Agent = ObjectTag::None;  // kind of attacker, for example Hero or Fire
    float Value = 0;                    // damage before the critical factor is applied
    bool IsCrit = false;                // whether the hit is critical
    bool IsDirect = true;               // whether the hit makes a hero immune for a short time
    bool IsFlash = true;                // whether the target flashes white
    bool IsFlame = false;               // whether enemies ignore other hits for 0.45 seconds afterwards
    bool IsInescapable = false;         // whether enemies can be hit during the 0.45 seconds after a flame
    Ref<Human> Source;                  // the attacker, which the hit cannot hurt
    float RateCrit = 0;                 // chance of a critical hit in percent
    float DmgCrit = 0;                  // damage of a critical hit in percent of Value; 150 = 50 % more
    float RealDmg = 0;                  // last result of GetRealValueDmg()

    // Decides at random whether the hit is critical, and returns the resulting damage. If RateCrit is 0, returns
    // `Value`.
    float RollDamage() { return GetRealValueDmg(); }
    float GetRealValueDmg();
};

// An effect that reduces the speed of a fighter. `Agent` is the cause, for example a swamp. A fighter can have only one
// slow effect for each cause.
struct SlowData {
    ObjectTag Agent = ObjectTag::None;
    float Percent = 0;      // lost share of the speed, 0 to 1
    bool IsSwitch = false;  // whether the effect lasts until RemoveSlow(), for example in a swamp
    float Duration = -1;    // seconds; 0 or less = unlimited
    bool IsColor = false;   // whether the fighter is tinted blue

    bool HasTimeLimit() const { return !IsSwitch && Duration > 0; }
};
// Returns a slow effect that lasts for `duration` seconds and tints the fighter blue. `slowdownFraction` is the lost
// share of the speed, 0 to 1.
inline SlowData MakeIcySlow(ObjectTag cause, float slowdownFraction, float duration) {
    return {.Agent = cause, .Percent = slowdownFraction, .Duration = duration, .IsColor = true};
}

// Pushes a fighter away from a position.
struct ExplosionForceData {
    ObjectTag Agent = ObjectTag::None;
    Point Form;       // see Center()
    float Value = 0;  // strength of the impulse
    Ref<Human> Source;

    Point Center() const { return Form; }
};

// Interface for everything that can be hit. The component can be on the object of a collider or on any parent of that
// object. Only Hit() has to be implemented.
struct IHit {
    virtual void Hit(DamageData damage) = 0;
    virtual void Freeze(float duration, ObjectTag cause) {}
    virtual void Stun(float duration) {}
    // Sets the target on fire. `damageFactor` multiplies the damage of the burn.
    virtual void Burn(float damageFactor, Human* attacker) {}
    virtual void ExplosionForce(const ExplosionForceData& force) {}
    virtual void AddSlow(const SlowData& slow) {}
    // Removes the slow effect that has the given cause.
    virtual void RemoveSlow(ObjectTag cause) {}
};
struct ILoot {
    virtual void Loot(const LootData& loot) = 0;
};
// Interface for obstacles that a charging enemy destroys immediately.
struct IBreak {
    virtual void OnBreak(DamageData damage) = 0;
};

// Interface for objects that have allies. Attacks by a fighter do not hit the fighter's allies.
struct ISide {
    virtual bool IsAllyOf(const Human* fighter) const = 0;
};
