#include "battle/fight/Strike.h"

#include "battle/fight/ContactTracker.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"

COMPONENT(Overlap);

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

bool IsFriendlyTarget(const Collider& target, const Human* attacker) {
    auto* sideMember = target.Owner().FindComponentInParents<ISide>();
    return sideMember && sideMember->IsAllyOf(attacker);
}

std::vector<Collider*> FindAttackTargets(const Shape& shape, const Human* attacker, Layers layers, Tags tags) {
    std::vector<Collider*> colliders = Physics::FindColliders(shape, layers);
    std::erase_if(colliders, [&](Collider* collider) {
        return !tags.Intersects(collider->Tag) || IsFriendlyTarget(*collider, attacker);
    });
    return colliders;
}

std::vector<Collider*> FindHostileFighters(const Shape& shape, const Human* attacker) {
    return FindAttackTargets(shape, attacker, {LayerInt::HitEnemy, LayerInt::HitHero},
                             {ObjectTag::Enemy, ObjectTag::Hero});
}

void Overlap::Ray() {
    Routine strikes = StrikesOnEntry ? StrikeEnteringAndInsideTargets() : StrikeRepeatedly();
    if (StrikeInterval > 0) RunWhileActive(striking, std::move(strikes));
    else RunWhileActive(std::move(strikes));
}

void Overlap::StartRepeatedAttack() { Run(striking, StrikeRepeatedly(), TimingTag::Update); }

std::vector<Collider*> Overlap::FindTargets() const { return FindAttackTargets(GetWorldShape(), Source, Sees, Only); }

Routine Overlap::StrikeRepeatedly() {
    co_await Seconds(Delay);
    for (;;) {
        StrikeAll(FindTargets());
        if (StrikeInterval <= 0) co_return;
        co_await Seconds(StrikeInterval);
    }
}

Routine Overlap::StrikeEnteringAndInsideTargets() {
    co_await Seconds(Delay);
    ContactTracker struckTargets;
    float timeSinceRepetition = 0;
    for (;;) {
        const bool isRepetitionDue = StrikeInterval > 0 && timeSinceRepetition >= StrikeInterval;
        if (isRepetitionDue) {
            timeSinceRepetition -= StrikeInterval;
            struckTargets.Clear();  // so that the targets that are still inside are struck again
        }
        StrikeAll(struckTargets.FindNewContacts(FindTargets()));
        co_await NextStep();
        timeSinceRepetition += Time::Delta();
    }
}

void Overlap::StrikeAll(const std::vector<Collider*>& targets) const {
    for (Collider* collider : targets)
        // A strike at a previous target may have disabled this collider.
        if (collider->IsActive()) ApplyTo(*collider, Owner().WorldPosition());
}
