// What changes when a hero walks or stands still. A standing hero heals if an ability allows it.
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"

bool Hero::SetStatus(HumanStatus status) {
    const bool hasChanged = Human::SetStatus(status);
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

ScopedHold Hero::MakeInvulnerable() {
    heal.Kill();
    std::vector<ScopedHold> holds;
    holds.push_back(Immune.SetTemporarily());
    holds.push_back(protection.SetTemporarily());
    if (Status == HumanStatus::Idle) StartHealing();  // the new routine first waits for the end of the protection
    return ScopedHold(std::move(holds));
}

void Hero::SetHealValue(float healthFraction, int healAbilityIndex) {
    healValue = healthFraction;
    healAbility = healAbilityIndex;
    if (Status == HumanStatus::Idle) StartHealing();
}

void Hero::StartHealing() {
    if (healValue > 0 && !heal.IsRunning()) Run(heal, HealWhileStanding(), GetRoutineGroupTag("Ability"));
}

// Heals the hero at regular intervals. SetStatus() stops this routine when the hero walks again.
Routine Hero::HealWhileStanding() {
    co_await Until([this] { return !IsInvulnerable(); });
    co_await Seconds(Tuning().MinHeal);  // a short stop does not heal
    ScopedHold healEffect = AttachEffect(effHeal);
    const float interval = Tuning().SpeedHeal;  // seconds between two healings, despite its name
    for (float healingTime = 0;; healingTime += interval) {
        ApplyHealTick(healingTime);
        co_await Seconds(interval);
    }
}

// Also starts the blast and the growth of the healing ability's branches, if their cooldowns are over.
void Hero::ApplyHealTick(float timeSinceHealingStart) {
    enum Branch { Sparkling, FirstSip, GrowthSpurt };  // of the ability that heals
    const Evolutions evolutions = GetUnlockedEvolutions(healAbility);
    const bool isBoosted = evolutions[FirstSip] && timeSinceHealingStart <= Tuning().TimeBonusHealElvolve;
    const float boostFactor = isBoosted ? Tuning().RatioBonusHealElvolve : 1;
    IncreaseHp(MaxHp * healValue * boostFactor);
    if (evolutions[Sparkling] && !healBlast.IsRunning())
        Run(healBlast, SpawnHealBlast(), GetRoutineGroupTag("Ability"));
    if (evolutions[GrowthSpurt] && !healGiant.IsRunning())
        Run(healGiant, GrowAfterHealing(), GetRoutineGroupTag("Ability"));
}

// Pushes nearby enemies away and waits for the cooldown.
Routine Hero::SpawnHealBlast() {
    SpawnPushBlast(effHealElectric, /*damage=*/0, Tuning().ForceElectric);
    co_await Seconds(Tuning().CooldownHealElvolveElectric);
}

Routine Hero::GrowAfterHealing() {
    BecomeGiant(Tuning().DurationHealElvolveGiantization, Tuning().SizeHealElvolveGiantization);
    co_await Seconds(Tuning().CooldownHealElvolveGiantization);
}
