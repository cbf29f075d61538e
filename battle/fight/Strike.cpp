#include "battle/fight/Strike.h"

#include "battle/fight/Contacts.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"

COMPONENT(Overlap)

namespace {
// Whoever feels that, if it happens at all.
template <class T>
T* TakerIf(bool happens, const Collider& c) {
    return happens ? c.Owner().GetAbove<T>() : nullptr;
}
}  // namespace

void Strike::On(const Collider& target, Point from) const {
    if (auto* to = TakerIf<IHit>(Damage.Value > 0, target)) {
        DamageData damage = Damage;
        damage.Agent = Agent;
        damage.Source = Source;
        if (Tags{ObjectTag::Hero, ObjectTag::Substitute}.Meets(target.Tag)) damage.Value *= ToHero;
        to->Hit(damage);
    }
    if (auto* to = TakerIf<IExplosionForce>(Force > 0, target)) to->ExplosionForce({Agent, from, Force, Source});
    bool freezes = Freeze > 0 && (FreezeChance >= 1 || MathExtension::RandomInRange(FreezeChance));
    if (auto* to = TakerIf<IFreeze>(freezes, target)) to->Freeze({Agent, Freeze, Source});
    if (auto* to = TakerIf<IStun>(Stun > 0, target)) to->Stun({Agent, Stun, Source});
    if (auto* to = TakerIf<IBurn>(Burn > 0, target)) to->Burn({Agent, Source, Burn});
    if (auto* to = TakerIf<ISlow>(Slow.Duration > 0, target)) to->AddSlow(Slow);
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
    auto* side = who.Owner().GetAbove<ISide>();
    return side && side->IsWith(source);
}

std::vector<Collider*> FindStruck(const Shape& in, const Human* source, Layers on, Tags tags) {
    std::vector<Collider*> found = Physics::Find(in, on);
    std::erase_if(found, [&](Collider* c) { return !tags.Meets(c->Tag) || IsSpared(*c, source); });
    return found;
}

std::vector<Collider*> FindTargets(const Shape& in, const Human* source) {
    return FindStruck(in, source, {LayerInt::HitEnemy, LayerInt::HitHero}, {ObjectTag::Enemy, ObjectTag::Hero});
}

void Overlap::Ray() {
    Routine strikes = OnEntry ? Watching() : Striking();
    if (Every > 0) RunWhileLive(striking, std::move(strikes));
    else RunWhileLive(std::move(strikes));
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
        if (c->IsLive()) On(*c, Owner().WorldPosition());  // an earlier one may have taken it along
}
