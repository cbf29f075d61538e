#include "battle/fight/Strike.h"

#include "battle/fight/Contacts.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"

COMPONENT(Overlap)

void Strike::On(const Collider& target, Point from) const {
    auto* to = target.Owner().FindInParents<IHit>();
    if (!to) return;
    if (Damage.Value > 0) {
        DamageData damage = Damage;
        damage.Agent = Agent;
        damage.Source = Source;
        if (Tags{ObjectTag::Hero, ObjectTag::Substitute}.Intersects(target.Tag)) damage.Value *= ToHero;
        to->Hit(damage);
    }
    if (Force > 0) to->ExplosionForce({Agent, from, Force, Source});
    bool freezes = Freeze > 0 && (FreezeChance >= 1 || MathExtension::RandomInRange(FreezeChance));
    if (freezes) to->Freeze(Freeze, Agent);
    if (Stun > 0) to->Stun(Stun);
    if (Burn > 0) to->Burn(Burn, Source);
    if (Slow.Duration > 0) to->AddSlow(Slow);
}

DamageData RecalculateDamage(const DamageData& input, const Human* fighter) {
    DamageData hit{.Agent = input.Agent, .Value = input.Value, .IsCrit = input.IsCrit, .Source = input.Source};
    if (auto* hero = dynamic_cast<const Hero*>(fighter)) {
        hit.RateCrit = hero->RateCrit;
        hit.DmgCrit = hero->DmgCrit;
    }
    return hit;
}

Strike StrikeOf(Hero& hero, float damage) {
    return {.Agent = ObjectTag::Hero,
            .Source = &hero,
            .Damage = RecalculateDamage({.Agent = ObjectTag::Hero, .Value = damage, .Source = &hero}, &hero)};
}

Strike PlainStrikeOf(Hero& hero, float damage) {
    return {.Agent = ObjectTag::Hero, .Source = &hero, .Damage = {.Value = damage}};
}

bool IsSpared(const Collider& who, const Human* source) {
    auto* side = who.Owner().FindInParents<ISide>();
    return side && side->IsWith(source);
}

std::vector<Collider*> FindStruck(const Shape& in, const Human* source, Layers on, Tags tags) {
    std::vector<Collider*> found = Physics::FindColliders(in, on);
    std::erase_if(found, [&](Collider* c) { return !tags.Intersects(c->Tag) || IsSpared(*c, source); });
    return found;
}

std::vector<Collider*> FindTargets(const Shape& in, const Human* source) {
    return FindStruck(in, source, {LayerInt::HitEnemy, LayerInt::HitHero}, {ObjectTag::Enemy, ObjectTag::Hero});
}

void Overlap::Ray() {
    Routine strikes = OnEntry ? Watching() : Striking();
    if (Every > 0) RunWhileActive(striking, std::move(strikes));
    else RunWhileActive(std::move(strikes));
}

void Overlap::RayWithBattle() { Run(striking, Striking(), TimingTag::Update); }

Routine Overlap::Striking() {
    co_await Seconds(Delay);
    for (;;) {
        StrikeAll(FindStruck(Outline(), Source, Sees, Only));
        if (Every <= 0) co_return;
        co_await Seconds(Every);
    }
}

Routine Overlap::Watching() {
    co_await Seconds(Delay);
    Contacts contacts;
    for (float sinceBeat = 0;; sinceBeat += Time::Delta()) {
        if (Every > 0 && sinceBeat >= Every) {
            sinceBeat -= Every;
            contacts.Forget();
        }
        StrikeAll(contacts.Newcomers(FindStruck(Outline(), Source, Sees, Only)));
        co_await NextStep();
    }
}

void Overlap::StrikeAll(const std::vector<Collider*>& targets) const {
    for (Collider* c : targets)
        if (c->IsActive()) On(*c, Owner().WorldPosition());  // an earlier one may have taken it along
}
