#include "battle/fight/Strike.h"

#include "battle/fighters/Hero.h"
#include "framework/Draws.h"

namespace {
void PushAwayFrom(Point origin, IHit& target, const Strike& strike) {
    target.ExplosionForce({.Agent = strike.Agent, .Form = origin, .Value = strike.Force, .Source = strike.Source});
}
}  // namespace

void Strike::ApplyTo(const Collider& target, Point origin) const {
    auto* hitTarget = target.Owner().FindComponentInParents<IHit>();
    if (!hitTarget) return;
    if (Damage.Value > 0) hitTarget->Hit(GetDamageFor(target));
    if (Force > 0) PushAwayFrom(origin, *hitTarget, *this);
    if (RollFreezeChance()) hitTarget->Freeze(Freeze, Agent);
    if (Stun > 0) hitTarget->Stun(Stun);
    if (Burn > 0) hitTarget->Burn(Burn, Source);
    if (Slow.Duration > 0) hitTarget->AddSlow(Slow);
}

DamageData Strike::GetDamageFor(const Collider& target) const {
    DamageData damage = Damage;
    damage.Agent = Agent;
    damage.Source = Source;
    bool isHeroOrDecoy = Tags{ObjectTag::Hero, ObjectTag::Substitute}.Intersects(target.Tag);
    if (isHeroOrDecoy) damage.Value *= ToHero;
    return damage;
}

bool Strike::RollFreezeChance() const {
    if (Freeze <= 0) return false;
    return FreezeChance >= 1 || MathExtension::RollChance(FreezeChance);
}

DamageData RecalculateDamage(const DamageData& damage, const Human* attacker) {
    DamageData hit{.Agent = damage.Agent, .Value = damage.Value, .IsCrit = damage.IsCrit, .Source = damage.Source};
    if (auto* hero = dynamic_cast<const Hero*>(attacker)) {
        hit.RateCrit = hero->RateCrit;
        hit.DmgCrit = hero->DmgCrit;
    }
    return hit;
}

Strike MakeStrike(Hero& attacker, float damage) {
    return {.Agent = ObjectTag::Hero,
            .Source = &attacker,
            .Damage = RecalculateDamage({.Agent = ObjectTag::Hero, .Value = damage, .Source = &attacker}, &attacker)};
}

Strike MakeNonCriticalStrike(Hero& attacker, float damage) {
    return {.Agent = ObjectTag::Hero, .Source = &attacker, .Damage = {.Value = damage}};
}
