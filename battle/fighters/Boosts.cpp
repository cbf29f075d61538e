// What helps a hero for a while: pick-ups, rest, shields, whirling knives, and greater size.
#include "battle/attacks/Burst.h"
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

Hold Hero::Shelter() {
    heal.Kill();
    std::vector<Hold> holds;
    holds.push_back(Immune.Acquire());
    holds.push_back(sheltered.Acquire());
    if (Status == HumanStatus::Idle) StartHeal();
    return Hold(std::move(holds));
}

void Hero::Heal(float amount) {
    float before = Hp;
    IncreaseHp(amount);
    if (Hp > before) ShowNumber({.Value = before - Hp}, IsPlayer);
}

void Hero::CreateAmulet() { Burst(effAmulet, 0, Tuning().ForceAmulet); }

void Hero::CreateShield(float share, float seconds, bool hurts) {
    if (!shield && shieldPrb) shield = Pool::Spawn<Shield>(*shieldPrb, *content);
    if (shield) shield->Set(*this, MaxHp * share, seconds, hurts);
}

void Hero::WhirlKnives(bool on) {
    auto turn = [&](Knife* ring, int number, float share) {
        if (!ring) return;
        ring->Set(*this, [this, share] {
            Strike strike{.Agent = ObjectTag::Hero, .Source = this, .Damage = Damage()};
            strike.Damage.Value *= share;
            return strike;
        });
        ring->SetNet(on ? number : 0);
    };
    turn(knifeIn, NumberInKnife, Tuning().PerDmgInKnife);
    turn(knifeOut, NumberOutKnife, Tuning().PerDmgOutKnife);
}

void Hero::IncreaseKnifeIn(int more) {
    NumberInKnife += more;
    if (knifeIn) knifeIn->SetNet(NumberInKnife);
}
void Hero::IncreaseKnifeOut(int more) {
    NumberOutKnife += more;
    if (knifeOut) knifeOut->SetNet(NumberOutKnife);
}
void Hero::IncreaseSpeedKnife(float more) { RotateSpeed.Base += more; }

void Hero::Burst(const Template* effect, float damage, float force) {
    if (!effect) return;
    Strike strike = PlainStrikeOf(*this, damage);
    strike.Force = force;
    ::Burst(*effect, Position(), strike);
}

void Hero::Score(const LootData& loot) {
    if (loot.Type == LootType::Star) BattleRules::S().StarTaken(*this, int(loot.Number()));
    if (loot.Type == LootType::Pizza) On::LootPizza.Post(int(loot.Number()));
}

void Hero::Loot(const LootData& loot) {
    Score(loot);
    const float* amount = std::get_if<float>(&loot.Data);
    float value = amount ? *amount : 0;
    bool fights = !sheltered;  // or what ends with the fight would begin when that is over, and wait for the next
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
            Burst(effBomb, Dmg * value, 0);
            break;
        case LootType::Ice:
            if (fights && BattleRules::S().FrostHolds) BattleRules::S().FreezeEnemies(*this, value);
            break;
        case LootType::Shoe:
            Run(faster, Faster(value, Tuning().TimeShoeBF), TagOf("Update"), Segment::Late);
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

Routine Hero::Faster(float share, float seconds) {
    Hold boost = SpeedMove.Boost(share * Entity->SpeedMove);
    Hold trail = Attach(effSpeed);
    co_await Seconds(seconds);
}

void Hero::SetHealValue(float share, int abilityIndex) {
    healValue = share;
    healAbility = abilityIndex;
    if (Status == HumanStatus::Idle) StartHeal();
}

bool Hero::SetStatus(HumanStatus status) {
    if (!Human::SetStatus(status)) return false;
    bool runs = status == HumanStatus::Move;
    if (runs) heal.Kill();
    else if (status == HumanStatus::Idle) StartHeal();
    if (steps && runs) steps->Play();
    else if (steps) steps->Stop();
    return true;
}

void Hero::StartHeal() {
    if (healValue > 0 && !heal.IsRunning()) Run(heal, StandingHeal(), TagOf("Ability"));
}

Routine Hero::StandingHeal() {
    enum Branch { Sparkling, FirstSip, GrowthSpurt };
    co_await Until([this] { return !sheltered; });
    co_await Seconds(Tuning().MinHeal);
    Hold glow = Attach(effHeal);
    for (float stood = 0;; stood += Tuning().SpeedHeal) {
        Evolutions has = EvolutionsOf(healAbility);
        bool strong = has[FirstSip] && stood <= Tuning().TimeBonusHealElvolve;
        IncreaseHp(MaxHp * healValue * (strong ? Tuning().RatioBonusHealElvolve : 1));
        if (has[Sparkling] && !healBlast.IsRunning()) Run(healBlast, HealBlast(), TagOf("Ability"));
        if (has[GrowthSpurt] && !healGiant.IsRunning()) Run(healGiant, HealGiant(), TagOf("Ability"));
        co_await Seconds(Tuning().SpeedHeal);
    }
}

// Pushes everybody away, then rests; the same for growing.
Routine Hero::HealBlast() {
    Burst(effHealElectric, 0, Tuning().ForceElectric);
    co_await Seconds(Tuning().CooldownHealElvolveElectric);
}
Routine Hero::HealGiant() {
    BecomeGiant(Tuning().DurationHealElvolveGiantization, Tuning().SizeHealElvolveGiantization);
    co_await Seconds(Tuning().CooldownHealElvolveGiantization);
}

void Hero::BecomeGiant(float seconds, float scale) {
    if (titanForm) return;  // he is bigger already, and stays so
    Run(giant, Giant(seconds, scale), TimingTag::Update);
}
void Hero::StopBeingGiant() { giant.Kill(); }

Routine Hero::Giant(float seconds, float scale) {
    float before = Size;
    Hold bigger = Grow(std::max(0.f, scale - before));  // who is greater already does not shrink
    Hold aura = Attach(effGiantPrb);
    WhirlKnives(true);
    // The rings reach one size farther than before, however much the figure has grown.
    if (posKnife) posKnife->Scale = Vec{1, 1} * ((before + 1) / Size);
    Hold knives([hero = Ref<Hero>(this)] {
        if (!hero) return;
        if (hero->posKnife) hero->posKnife->Scale = {1, 1};
        hero->WhirlKnives(BattleRules::S().KnivesTurnAlways);
    });
    co_await Seconds(seconds);
}

// Adds to the size until the hold is given back.
Hold Hero::Grow(float by) {
    auto fit = [](Hero& hero) { ScaleTo(*hero.giantation, Vec{1, 1} * hero.Size, {.Seconds = .25f}); };
    auto added = std::make_shared<Hold>(Size.Add(by));
    fit(*this);
    return Hold([added, fit, hero = Ref<Hero>(this)] {
        added->Release();
        if (hero) fit(*hero);
    });
}

void Hero::GrowTo(float size) {
    Size.Base = size;
    ScaleTo(*giantation, Vec{1, 1} * Size, {.Seconds = .4f, .Curve = Ease::OutBack});
}

// An effect that stays with the hero until the hold is given back.
Hold Hero::Attach(const Template* effect) {
    if (!effect) return {};
    return Pool::ReleaseWithHold(Pool::Spawn(*effect, *content));
}
