#pragma once
#include <vector>

#include "battle/fight/Hit.h"
#include "battle/fight/Layers.h"

class Hero;

// All that one attack does to whom it reaches. What is 0 does not happen.
struct Strike {
    ObjectTag Agent = ObjectTag::None;
    Ref<Human> Source;
    DamageData Damage;
    float ToHero = 1;  // times the damage, for heroes and their decoys
    float Force = 0;   // pushes away from where it happens
    float Freeze = 0;  // seconds
    float FreezeChance = 1;
    float Stun = 0;  // seconds
    float Burn = 0;  // times the usual burn
    SlowData Slow;
    int Level = 1;  // of the ability behind it, with its branches; it is only seen (Grown)

    void ApplyTo(const Collider& target, Point origin) const;
};

// A hit as a fighter lands it: direct, with a hero's own critical stats.
DamageData RecalculateDamage(const DamageData& damage, const Human* fighter);
// A strike that is credited to a hero and has his critical stats.
Strike MakeStrike(Hero& hero, float damage);
// The same for what is never critical: most blasts, bolts and all flames.
Strike MakeNonCriticalStrike(Hero& hero, float damage);

// Whether an attack of somebody leaves that one alone: it is himself, or who is with him.
bool IsFriendlyTarget(const Collider& target, const Human* attacker);

// What attacks strike, at whomever they were aimed: boxes break, too. Flames and blades also strike decoys.
inline constexpr Layers AttackLayers{LayerInt::HitEnemy, LayerInt::HitHero};
inline constexpr Tags AttackTags{ObjectTag::Enemy, ObjectTag::Hero, ObjectTag::Box};
inline constexpr Layers AttackLayersWithDecoys{LayerInt::HitEnemy, LayerInt::HitHero, LayerInt::HitSubtitute};
inline constexpr Tags AttackTagsWithDecoys{ObjectTag::Enemy, ObjectTag::Hero, ObjectTag::Box, ObjectTag::Substitute};
// All that an attack of somebody strikes in a shape. In order of creation.
std::vector<Collider*> FindAttackTargets(const Shape& shape, const Human* attacker, Layers layers = AttackLayers,
                                         Tags tags = AttackTags);
// Whom he can aim at there: only fighters.
std::vector<Collider*> FindTargets(const Shape& shape, const Human* attacker);

// A strike at all that it covers, a moment after it was fired: an explosion, a bolt, a slam.
class Overlap : public Component, public Strike {
public:
    float Radius = 2.5f;
    Vec Size;  // of a rectangle, for one that is not round
    float Delay = .2f;
    float Every = 0;       // seconds until it strikes again, for as long as it is there; 0: only once
    bool OnEntry = false;  // it also strikes whoever comes into it, at once
    Layers Sees = AttackLayers;
    Tags Only = AttackTags;
    FIELDS(Radius, Size, Delay, Every, OnEntry, Sees, Only, Agent, ToHero, Force, Freeze, Stun, Burn)
    ACTIONS(Ray)

    // Fires. Whoever switches it off before the strike prevents it. One that strikes again and again begins anew.
    void Ray();
    // The same for what strikes again and again, but stands still while the battle does.
    void RayPausedWithBattle();
    // What it covers now.
    Shape GetWorldShape() const { return MakeWorldShape(Owner(), Radius, Size); }

private:
    Routine StrikeRepeatedly();
    Routine StrikeNewContacts();
    void StrikeAll(const std::vector<Collider*>& targets) const;
    RoutineHandle striking;
};
