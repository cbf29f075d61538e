// What helps a hero for a while: pick-ups, rest, shields, whirling knives, and greater size.
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Knife.h"
#include "battle/attacks/Shield.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Hero.h"
#include "content/Loot.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
constexpr float tonicSize = 1.5f;  // of a hero who has drunk one
}

Hold Hero::Protect() {
    heal.Kill();
    std::vector<Hold> holds;
    holds.push_back(Immune.Acquire());
    holds.push_back(protection.Acquire());
    if (Status == HumanStatus::Idle) StartHealing();
    return Hold(std::move(holds));
}

void Hero::Heal(float amount) {
    float before = Hp;
    IncreaseHp(amount);
    if (Hp > before) ShowDamageNumber({.Value = before - Hp}, IsPlayer);
}

void Hero::CreateAmulet() { SpawnPushBlast(effAmulet, 0, Tuning().ForceAmulet); }

void Hero::CreateShield(float healthFraction, float duration, bool dealsDamage) {
    if (!shield && shieldPrb) shield = Pool::Spawn<Shield>(*shieldPrb, *content);
    if (shield) shield->Set(*this, MaxHp * healthFraction, duration, dealsDamage);
}

void Hero::SetKnivesVisible(bool visible) {
    auto turn = [&](Knife* ring, int number, float share) {
        if (!ring) return;
        ring->Set(*this, [this, share] {
            Strike strike{.Agent = ObjectTag::Hero, .Source = this, .Damage = Damage()};
            strike.Damage.Value *= share;
            return strike;
        });
        ring->SetNet(visible ? number : 0);
    };
    turn(knifeIn, NumberInKnife, Tuning().PerDmgInKnife);
    turn(knifeOut, NumberOutKnife, Tuning().PerDmgOutKnife);
}

void Hero::IncreaseKnifeIn(int count) {
    NumberInKnife += count;
    if (knifeIn) knifeIn->SetNet(NumberInKnife);
}
void Hero::IncreaseKnifeOut(int count) {
    NumberOutKnife += count;
    if (knifeOut) knifeOut->SetNet(NumberOutKnife);
}
void Hero::IncreaseSpeedKnife(float amount) { RotateSpeed.Base += amount; }

void Hero::SpawnPushBlast(const Template* effect, float damage, float force) {
    if (!effect) return;
    Strike strike = MakeNonCriticalStrike(*this, damage);
    strike.Force = force;
    ::SpawnBlast(*effect, Position(), strike);
}

void Hero::CountLoot(const LootData& loot) {
    if (loot.Type == LootType::Star) BattleRules::S().OnStarCollected(*this, int(loot.Number()));
    if (loot.Type == LootType::Pizza) On::LootPizza.Post(int(loot.Number()));
}

void Hero::Loot(const LootData& loot) {
    CountLoot(loot);
    const float* amount = std::get_if<float>(&loot.Data);
    float value = amount ? *amount : 0;
    bool fights = !protection;  // or what ends with the fight would begin when that is over, and wait for the next
    switch (loot.Type) {
        case LootType::Hp:
            Heal(value * MaxHp);
            if (effHp) Pool::Spawn(*effHp, *content);
            Sound::Play("SFX/Ăn bình máu", Owner());
            break;
        case LootType::Star:
            if (effStar) Pool::Spawn(*effStar, *content);
            break;
        case LootType::Bomb:
        case LootType::BombSanta:
            SpawnPushBlast(effBomb, Dmg * value, 0);
            break;
        case LootType::Ice:
            if (fights && BattleRules::S().AllowsFreezing) BattleRules::S().FreezeOpponents(*this, value);
            break;
        case LootType::Shoe:
            Run(faster, BoostSpeed(value, Tuning().TimeShoeBF), GetTag("Update"), Segment::Late);
            break;
        case LootType::Shield:
            CreateShield(value, Tuning().ExitShieldBF, false);
            break;
        case LootType::Giantization:
            if (fights) BecomeGiant(Tuning().ExitGiantizationBF, tonicSize);
            break;
        default:
            break;
    }
}

Routine Hero::BoostSpeed(float fraction, float duration) {
    Hold boost = SpeedMove.Boost(fraction * Entity->SpeedMove);
    Hold trail = AttachEffect(effSpeed);
    co_await Seconds(duration);
}

void Hero::SetHealValue(float healthFraction, int abilityIndex) {
    healValue = healthFraction;
    healAbility = abilityIndex;
    if (Status == HumanStatus::Idle) StartHealing();
}

bool Hero::SetStatus(HumanStatus status) {
    if (!Human::SetStatus(status)) return false;
    bool runs = status == HumanStatus::Move;
    if (runs) heal.Kill();
    else if (status == HumanStatus::Idle) StartHealing();
    if (steps && runs) steps->Play();
    else if (steps) steps->Stop();
    return true;
}

void Hero::StartHealing() {
    if (healValue > 0 && !heal.IsRunning()) Run(heal, HealWhileStanding(), GetTag("Ability"));
}

Routine Hero::HealWhileStanding() {
    enum Branch { Sparkling, FirstSip, GrowthSpurt };
    co_await Until([this] { return !protection; });
    co_await Seconds(Tuning().MinHeal);
    Hold glow = AttachEffect(effHeal);
    for (float stood = 0;; stood += Tuning().SpeedHeal) {
        Evolutions has = GetEvolutions(healAbility);
        bool strong = has[FirstSip] && stood <= Tuning().TimeBonusHealElvolve;
        IncreaseHp(MaxHp * healValue * (strong ? Tuning().RatioBonusHealElvolve : 1));
        if (has[Sparkling] && !healBlast.IsRunning()) Run(healBlast, SpawnHealBlast(), GetTag("Ability"));
        if (has[GrowthSpurt] && !healGiant.IsRunning()) Run(healGiant, GrowFromHealing(), GetTag("Ability"));
        co_await Seconds(Tuning().SpeedHeal);
    }
}

// Pushes everybody away, then rests; the same for growing.
Routine Hero::SpawnHealBlast() {
    SpawnPushBlast(effHealElectric, 0, Tuning().ForceElectric);
    co_await Seconds(Tuning().CooldownHealElvolveElectric);
}
Routine Hero::GrowFromHealing() {
    BecomeGiant(Tuning().DurationHealElvolveGiantization, Tuning().SizeHealElvolveGiantization);
    co_await Seconds(Tuning().CooldownHealElvolveGiantization);
}

void Hero::BecomeGiant(float duration, float scale) {
    if (titanForm) return;  // he is bigger already, and stays so
    Run(giant, Giant(duration, scale), TimingTag::Update);
}
void Hero::EndGiantForm() { giant.Kill(); }

Routine Hero::Giant(float duration, float scale) {
    float before = Size;
    Hold bigger = IncreaseSize(std::max(0.f, scale - before));  // who is greater already does not shrink
    Hold aura = AttachEffect(effGiantPrb);
    SetKnivesVisible(true);
    // The rings reach one size farther than before, however much the figure has grown.
    if (posKnife) posKnife->Scale = Vec{1, 1} * ((before + 1) / Size);
    Hold knives([hero = Ref<Hero>(this)] {
        if (!hero) return;
        if (hero->posKnife) hero->posKnife->Scale = {1, 1};
        hero->SetKnivesVisible(BattleRules::S().KnivesAlwaysSpin);
    });
    co_await Seconds(duration);
}

// Adds to the size until the hold is given back.
Hold Hero::IncreaseSize(float amount) {
    auto fit = [](Hero& hero) { ScaleTo(*hero.giantation, Vec{1, 1} * hero.Size, {.Seconds = .25f}); };
    auto added = std::make_shared<Hold>(Size.Add(amount));
    fit(*this);
    return Hold([added, fit, hero = Ref<Hero>(this)] {
        added->Release();
        if (hero) fit(*hero);
    });
}

void Hero::SetSize(float size) {
    Size.Base = size;
    ScaleTo(*giantation, Vec{1, 1} * Size, {.Seconds = .4f, .Curve = Ease::OutBack});
}

// An effect that stays with the hero until the hold is given back.
Hold Hero::AttachEffect(const Template* effect) {
    if (!effect) return {};
    return Pool::ReleaseWithHold(Pool::Spawn(*effect, *content));
}
