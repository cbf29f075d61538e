#include "battle/fight/Strike.h"

#include "battle/fight/ContactTracker.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"

COMPONENT(Overlap)

void Strike::ApplyTo(const Collider& target, Point origin) const {
    auto* to = target.Owner().FindInParents<IHit>();
    if (!to) return;
    if (Damage.Value > 0) {
        DamageData damage = Damage;
        damage.Agent = Agent;
        damage.Source = Source;
        if (Tags{ObjectTag::Hero, ObjectTag::Substitute}.Intersects(target.Tag)) damage.Value *= ToHero;
        to->Hit(damage);
    }
    if (Force > 0) to->ExplosionForce({Agent, origin, Force, Source});
    bool freezes = Freeze > 0 && (FreezeChance >= 1 || MathExtension::RandomInRange(FreezeChance));
    if (freezes) to->Freeze(Freeze, Agent);
    if (Stun > 0) to->Stun(Stun);
    if (Burn > 0) to->Burn(Burn, Source);
    if (Slow.Duration > 0) to->AddSlow(Slow);
}

DamageData RecalculateDamage(const DamageData& damage, const Human* fighter) {
    DamageData hit{.Agent = damage.Agent, .Value = damage.Value, .IsCrit = damage.IsCrit, .Source = damage.Source};
    if (auto* hero = dynamic_cast<const Hero*>(fighter)) {
        hit.RateCrit = hero->RateCrit;
        hit.DmgCrit = hero->DmgCrit;
    }
    return hit;
}

Strike MakeStrike(Hero& hero, float damage) {
    return {.Agent = ObjectTag::Hero,
            .Source = &hero,
            .Damage = RecalculateDamage({.Agent = ObjectTag::Hero, .Value = damage, .Source = &hero}, &hero)};
}

Strike MakeNonCriticalStrike(Hero& hero, float damage) {
    return {.Agent = ObjectTag::Hero, .Source = &hero, .Damage = {.Value = damage}};
}

bool IsFriendlyTarget(const Collider& target, const Human* attacker) {
    auto* side = target.Owner().FindInParents<ISide>();
    return side && side->IsAllyOf(attacker);
}

std::vector<Collider*> FindAttackTargets(const Shape& shape, const Human* attacker, Layers layers, Tags tags) {
    std::vector<Collider*> found = Physics::FindColliders(shape, layers);
    std::erase_if(found, [&](Collider* c) { return !tags.Intersects(c->Tag) || IsFriendlyTarget(*c, attacker); });
    return found;
}

std::vector<Collider*> FindTargets(const Shape& shape, const Human* attacker) {
    return FindAttackTargets(shape, attacker, {LayerInt::HitEnemy, LayerInt::HitHero},
                             {ObjectTag::Enemy, ObjectTag::Hero});
}

void Overlap::Ray() {
    Routine strikes = OnEntry ? StrikeNewContacts() : StrikeRepeatedly();
    if (Every > 0) RunWhileActive(striking, std::move(strikes));
    else RunWhileActive(std::move(strikes));
}

void Overlap::RayPausedWithBattle() { Run(striking, StrikeRepeatedly(), TimingTag::Update); }

Routine Overlap::StrikeRepeatedly() {
    co_await Seconds(Delay);
    for (;;) {
        StrikeAll(FindAttackTargets(GetWorldShape(), Source, Sees, Only));
        if (Every <= 0) co_return;
        co_await Seconds(Every);
    }
}

Routine Overlap::StrikeNewContacts() {
    co_await Seconds(Delay);
    ContactTracker contacts;
    for (float sinceBeat = 0;; sinceBeat += Time::Delta()) {
        if (Every > 0 && sinceBeat >= Every) {
            sinceBeat -= Every;
            contacts.Clear();
        }
        StrikeAll(contacts.FindNewContacts(FindAttackTargets(GetWorldShape(), Source, Sees, Only)));
        co_await NextStep();
    }
}

void Overlap::StrikeAll(const std::vector<Collider*>& targets) const {
    for (Collider* c : targets)
        if (c->IsActive()) ApplyTo(*c, Owner().WorldPosition());  // an earlier one may have taken it along
}
