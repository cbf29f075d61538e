// Temporary effects on a hero: pickups, healing, shields, rotating knives, and growth.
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
constexpr float growthItemScale = 1.5f;  // scale of a hero after a growth item

// Return the seconds until the first healing of a standing hero, and between two healings.
float GetFirstHealDelay() { return Tuning().MinHeal; }
float GetHealInterval() { return Tuning().SpeedHeal; }
}  // namespace

ScopedHold Hero::MakeInvulnerable() {
    heal.Kill();
    std::vector<ScopedHold> holds;
    holds.push_back(Immune.SetTemporarily());
    holds.push_back(protection.SetTemporarily());
    if (Status == HumanStatus::Idle) StartHealing();
    return ScopedHold(std::move(holds));
}

void Hero::Heal(float amount) {
    float previousHp = Hp;
    IncreaseHp(amount);
    if (Hp > previousHp) ShowDamageNumber({.Value = previousHp - Hp}, IsPlayer);
}

void Hero::CreateAmulet() { SpawnPushBlast(effAmulet, 0, Tuning().ForceAmulet); }

void Hero::CreateShield(float healthFraction, float duration, bool dealsDamage) {
    if (!shield && shieldPrb) shield = Pool::Spawn<Shield>(*shieldPrb, *content);
    if (shield) shield->Set(*this, MaxHp * healthFraction, duration, dealsDamage);
}

void Hero::SetKnivesVisible(bool visible) {
    SetUpKnifeRing(knifeIn, visible ? NumberInKnife : 0, Tuning().PerDmgInKnife);
    SetUpKnifeRing(knifeOut, visible ? NumberOutKnife : 0, Tuning().PerDmgOutKnife);
}

void Hero::SetUpKnifeRing(Knife* knifeRing, int bladeCount, float damageFactor) {
    if (!knifeRing) return;
    knifeRing->SetAttackerAndStrike(*this, [this, damageFactor] {
        Strike strike{.Agent = ObjectTag::Hero, .Source = this, .Damage = Damage()};
        strike.Damage.Value *= damageFactor;
        return strike;
    });
    knifeRing->SetBladeCount(bladeCount);
}

void Hero::IncreaseKnifeIn(int addedInnerBlades) {
    NumberInKnife += addedInnerBlades;
    if (knifeIn) knifeIn->SetBladeCount(NumberInKnife);
}
void Hero::IncreaseKnifeOut(int addedOuterBlades) {
    NumberOutKnife += addedOuterBlades;
    if (knifeOut) knifeOut->SetBladeCount(NumberOutKnife);
}
void Hero::IncreaseSpeedKnife(float addedKnifeSpeed) { RotateSpeed.Base += addedKnifeSpeed; }

void Hero::SpawnPushBlast(const Template* effect, float damage, float force) {
    if (!effect) return;
    Strike strike = MakeNonCriticalStrike(*this, damage);
    strike.Force = force;
    ::SpawnBlast(*effect, Position(), strike);
}

void Hero::ReportCollectedLoot(const LootData& loot) {
    if (loot.Type == LootType::Star) BattleRules::GetCurrent().OnStarCollected(*this, int(loot.GetIdOrAmount()));
    if (loot.Type == LootType::Pizza) On::LootPizza.Post(int(loot.GetIdOrAmount()));
}

void Hero::Loot(const LootData& loot) {
    ReportCollectedLoot(loot);
    const float* amount = std::get_if<float>(&loot.Data);
    float value = amount ? *amount : 0;
    // Freezing and growth have no effect on a protected hero, for example after the end of a fight. They would
    // otherwise continue in the next fight.
    bool isFighting = !protection;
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
            if (isFighting && BattleRules::GetCurrent().AllowsFreezing)
                BattleRules::GetCurrent().FreezeOpponents(*this, value);
            break;
        case LootType::Shoe:
            Run(faster, BoostSpeed(value, Tuning().TimeShoeBF), GetRoutineGroupTag("Update"), Segment::Late);
            break;
        case LootType::Shield:
            CreateShield(value, Tuning().ExitShieldBF);
            break;
        case LootType::Giantization:
            if (isFighting) BecomeGiant(Tuning().ExitGiantizationBF, growthItemScale);
            break;
        default:
            break;
    }
}

Routine Hero::BoostSpeed(float fraction, float duration) {
    ScopedHold boost = SpeedMove.AddTemporarily(fraction * Entity->SpeedMove);
    ScopedHold trailHold = AttachEffect(effSpeed);
    co_await Seconds(duration);
}

void Hero::SetHealValue(float healthFraction, int healAbilityIndex) {
    healValue = healthFraction;
    healAbility = healAbilityIndex;
    if (Status == HumanStatus::Idle) StartHealing();
}

bool Hero::SetStatus(HumanStatus status) {
    bool hasChanged = Human::SetStatus(status);
    if (!hasChanged) return false;
    if (status == HumanStatus::Move) heal.Kill();
    if (status == HumanStatus::Idle) StartHealing();
    SetWalkingDustVisible(status == HumanStatus::Move);
    return true;
}

void Hero::SetWalkingDustVisible(bool visible) {
    if (!steps) return;
    if (visible) steps->Play();
    else steps->Stop();
}

void Hero::StartHealing() {
    if (healValue > 0 && !heal.IsRunning()) Run(heal, HealWhileStanding(), GetRoutineGroupTag("Ability"));
}

// Heals the hero at regular intervals. SetStatus() stops this routine when the hero walks again.
Routine Hero::HealWhileStanding() {
    co_await Until([this] { return !IsInvulnerable(); });
    co_await Seconds(GetFirstHealDelay());
    ScopedHold healEffect = AttachEffect(effHeal);
    for (float healingTime = 0;; healingTime += GetHealInterval()) {
        ApplyHealTick(healingTime);
        co_await Seconds(GetHealInterval());
    }
}

void Hero::ApplyHealTick(float timeSinceHealingStart) {
    enum Branch { Sparkling, FirstSip, GrowthSpurt };
    Evolutions evolutions = GetUnlockedEvolutions(healAbility);
    bool isBoosted = evolutions[FirstSip] && timeSinceHealingStart <= Tuning().TimeBonusHealElvolve;
    float boostFactor = isBoosted ? Tuning().RatioBonusHealElvolve : 1;
    IncreaseHp(MaxHp * healValue * boostFactor);
    if (evolutions[Sparkling] && !healBlast.IsRunning())
        Run(healBlast, SpawnHealBlast(), GetRoutineGroupTag("Ability"));
    if (evolutions[GrowthSpurt] && !healGiant.IsRunning())
        Run(healGiant, GrowAfterHealing(), GetRoutineGroupTag("Ability"));
}

// Pushes nearby enemies away and waits for the cooldown.
Routine Hero::SpawnHealBlast() {
    SpawnPushBlast(effHealElectric, 0, Tuning().ForceElectric);
    co_await Seconds(Tuning().CooldownHealElvolveElectric);
}
Routine Hero::GrowAfterHealing() {
    BecomeGiant(Tuning().DurationHealElvolveGiantization, Tuning().SizeHealElvolveGiantization);
    co_await Seconds(Tuning().CooldownHealElvolveGiantization);
}

void Hero::BecomeGiant(float duration, float scale) {
    if (titanForm) return;  // a titan is already larger
    Run(giant, StayGiant(duration, scale), TimingTag::Update);
}
void Hero::EndGiantForm() { giant.Kill(); }

Routine Hero::StayGiant(float duration, float scale) {
    constexpr float additionalKnifeScale = 1;  // regardless of how much the hero grows
    const float previousSize = Size;
    const float growth = std::max(0.f, scale - previousSize);  // never shrinks a hero that is already larger
    ScopedHold sizeHold = AddSizeBonus(growth);
    ScopedHold auraHold = AttachEffect(effGiantPrb);
    ScopedHold knivesHold = ShowScaledKnives(previousSize + additionalKnifeScale);
    co_await Seconds(duration);
}

ScopedHold Hero::ShowScaledKnives(float finalScale) {
    const float scaleWithinHero = finalScale / Size;
    SetKnivesVisible(true);
    SetKnifeScale(scaleWithinHero);
    return ScopedHold([hero = Ref<Hero>(this)] {
        if (hero) hero->RestoreNormalKnives();
    });
}

void Hero::SetKnifeScale(float scaleRelativeToHero) {
    Object* knives = posKnife;
    if (knives) knives->Scale = Vec{1, 1} * scaleRelativeToHero;
}

void Hero::RestoreNormalKnives() {
    SetKnifeScale(1);
    SetKnivesVisible(BattleRules::GetCurrent().KnivesAlwaysVisible);
}

// Increases the size until the hold is released.
ScopedHold Hero::AddSizeBonus(float amount) {
    auto updateScale = [](Hero& hero) { ScaleTo(*hero.giantation, Vec{1, 1} * hero.Size, {.Seconds = .25f}); };
    auto sizeHold = std::make_shared<ScopedHold>(Size.AddTemporarily(amount));
    updateScale(*this);
    return ScopedHold([sizeHold, updateScale, hero = Ref<Hero>(this)] {
        sizeHold->Release();
        if (hero) updateScale(*hero);
    });
}

void Hero::SetSize(float size) {
    Size.Base = size;
    ScaleTo(*giantation, Vec{1, 1} * Size, {.Seconds = .4f, .Curve = Ease::OutBack});
}

// Attaches an effect to the hero until the hold is released.
ScopedHold Hero::AttachEffect(const Template* effect) {
    if (!effect) return {};
    return Pool::KeepSpawned(Pool::Spawn(*effect, *content));
}
