// A hero that stands still heals if an ability allows it. The ability's branches add a boost at the start, a blast that
// pushes enemies away, and a temporary growth.
#include "battle/abilities/SharedBranches.h"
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
        const Evolutions evolutions = GetUnlockedEvolutions(healAbility);
        HealOnce(healingTime, evolutions);
        StartReadyHealingEffects(evolutions);
        co_await Seconds(interval);
    }
}

void Hero::HealOnce(float timeSinceHealingStart, const Evolutions& evolutions) {
    const bool isBoosted =
        evolutions[HealingBranch::FirstSip] && timeSinceHealingStart <= Tuning().TimeBonusHealElvolve;
    const float boostFactor = isBoosted ? Tuning().RatioBonusHealElvolve : 1;
    IncreaseHp(MaxHp * healValue * boostFactor);
}

// Starts the blast and the growth if the hero has their branches and their cooldowns are over.
void Hero::StartReadyHealingEffects(const Evolutions& evolutions) {
    const Tag tag = GetRoutineGroupTag("Ability");
    if (evolutions[HealingBranch::Sparkling] && !healingBlastCooldown.IsRunning()) {
        SpawnPushBlast(effHealElectric, /*damage=*/0, Tuning().ForceElectric);
        Run(healingBlastCooldown, WaitFor(Tuning().CooldownHealElvolveElectric), tag);
    }
    if (evolutions[HealingBranch::GrowthSpurt] && !healingGrowthCooldown.IsRunning()) {
        BecomeGiant(Tuning().DurationHealElvolveGiantization, Tuning().SizeHealElvolveGiantization);
        Run(healingGrowthCooldown, WaitFor(Tuning().CooldownHealElvolveGiantization), tag);
    }
}
