#pragma once
#include <vector>

#include "battle/fight/Hit.h"
#include "battle/fight/Layers.h"

class Hero;

// Values of Strike::Burn.
constexpr float NoBurn = 0, NormalBurn = 1;

// All effects of an attack on a target. Effects with the value 0 are skipped.
struct Strike {
    ObjectTag Agent = ObjectTag::None;
    Ref<Human> Source;
    DamageData Damage;
    float ToHero = 1;  // damage factor for heroes and decoys
    float Force = 0;   // strength of the push away from the attack
    float Freeze = 0;  // seconds
    float FreezeChance = 1;
    float Stun = 0;  // seconds
    float Burn = 0;  // multiplies the damage of a burn; see NoBurn and NormalBurn
    SlowData Slow;
    int Level = 1;  // level of the ability; only changes the attack's appearance

    void ApplyTo(const Collider& target, Point origin) const;

private:
    DamageData GetDamageFor(const Collider& target) const;
    // Decides at random whether the strike freezes its target.
    bool RollFreezeChance() const;
};

// Returns a new hit with the same damage, agent and source. All other properties have their default values. If
// `attacker` is a hero, the new hit can be critical with the hero's chance.
DamageData RecalculateDamage(const DamageData& damage, const Human* attacker);
// Returns a strike with the hero's chance of critical hits.
Strike MakeStrike(Hero& attacker, float damage);
// Returns a strike that is never a critical hit, for example for flames, lightning bolts and most blasts.
Strike MakeNonCriticalStrike(Hero& attacker, float damage);

// Whether the target is the attacker or belongs to the attacker's side. Attacks do not hit such targets.
bool IsFriendlyTarget(const Collider& target, const Human* attacker);

// Default layers and tags of attack targets, which include boxes. Flames and blades also hit decoys.
inline constexpr Layers AttackLayers{LayerInt::HitEnemy, LayerInt::HitHero};
inline constexpr Tags AttackTags{ObjectTag::Enemy, ObjectTag::Hero, ObjectTag::Box};
inline constexpr Layers AttackLayersWithDecoys{LayerInt::HitEnemy, LayerInt::HitHero, LayerInt::HitSubtitute};
inline constexpr Tags AttackTagsWithDecoys{ObjectTag::Enemy, ObjectTag::Hero, ObjectTag::Box, ObjectTag::Substitute};
// Returns all colliders in a shape that `attacker` can hit, in the order of their creation.
std::vector<Collider*> FindAttackTargets(const Shape& shape, const Human* attacker, Layers layers = AttackLayers,
                                         Tags tags = AttackTags);
// Returns the colliders of all fighters in a shape, except for the attacker and its allies.
std::vector<Collider*> FindHostileFighters(const Shape& shape, const Human* attacker);

// An attack on everything inside a circle or rectangle, for example an explosion.
class Overlap : public Component, public Strike {
public:
    float Radius = 2.5f;
    Vec Size;                     // size of the rectangle; 0 = a circle with `Radius`
    float Delay = .2f;            // seconds until the first strike
    float StrikeInterval = 0;     // seconds between two strikes; 0 = strikes once
    bool StrikesOnEntry = false;  // whether targets are also struck as soon as they enter
    Layers TargetLayers = AttackLayers;
    Tags TargetTags = AttackTags;
    FIELDS(Radius, Size, Delay, StrikeInterval, StrikesOnEntry, StoredAs("Sees") = TargetLayers,
           StoredAs("Only") = TargetTags, Agent, ToHero, Force, Freeze, Stun, Burn)

    // Strikes once or repeatedly, depending on `StrikeInterval`. A new repeated attack replaces the previous one. The
    // attack ends if its object is deactivated.
    void StartAttack();
    void Ray() { StartAttack(); }
    // Starts a repeated attack that pauses with the battle.
    void StartPausableAttack();
    // Returns the area that the attack covers.
    Shape GetWorldShape() const { return MakeWorldShape(Owner(), Radius, Size); }

private:
    std::vector<Collider*> FindTargets() const;
    Routine StrikeRepeatedly();
    Routine StrikeEnteringAndInsideTargets();
    void StrikeAll(const std::vector<Collider*>& targets) const;
    RoutineHandle striking;
};
