// A boss of the first zones. There, strong heroes would kill a boss before it has shown what it can do. So whenever the
// boss has lost a third of its health, it performs its signature move, during which nothing can hurt it. Afterwards, it
// is exhausted for a moment.
//
// Example: a boss has 700 of 900 health. A hit that takes 300 leaves it 600, and the boss interrupts the fight.
//
// Weak heroes would need minutes to kill it. So after a while, the boss gets tired, and each hit hurts it more. Still
// later, it no longer interrupts the fight.
//
// In later zones, the same boss fights without these rules.
#include "battle/enemies/bosses/FirstBoss.h"

#include "battle/campaign/ZoneLevels.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/run/Zone.h"

COMPONENT(FirstBoss, Boss);

void FirstBoss::OnBossIntroEnded() {
    fightStartTime = Time::Now();
    if (IsInFirstZones()) RunParallelAction(SweatWhenTired());
    Boss::OnBossIntroEnded();
}

bool FirstBoss::IsInFirstZones() {
    constexpr int firstZoneCount = 3;
    const bool isCampaignBattle = ZoneLevels::GetCurrent();
    return isCampaignBattle && Live::Zone.Zone < firstZoneCount;
}

void FirstBoss::Hit(DamageData damage) {
    if (isGuarded) {
        ShowDamage({.Value = 0});
        return;
    }
    if (IsInFirstZones()) damage.Value = GetAdjustedDamage(damage);
    hpBeforeHit = Hp;
    Boss::Hit(damage);
}

// Limits the damage of flames. Otherwise, a few of them would kill a boss of the first zones, which has little health.
float FirstBoss::GetAdjustedDamage(const DamageData& damage) const {
    constexpr float maxFlameShare = .03f;  // maximum damage of a flame, as a share of the boss's health
    constexpr float maxTiredShare = .06f;  // the same for a hit that is only so strong because the boss is tired
    const float value = damage.IsFlame ? std::min(damage.Value, MaxHp * maxFlameShare) : damage.Value;
    return std::max(value, std::min(value * (1 + GetTiredness()), MaxHp * maxTiredShare));
}

// Returns how much more each hit hurts the boss: 0 = not more than at first, 1 = twice as much.
float FirstBoss::GetTiredness() const {
    constexpr float restedDuration = 15;  // seconds
    constexpr float increasePerSecond = .35f;
    return std::max(0.f, GetFightDuration() - restedDuration) * increasePerSecond;
}

Routine FirstBoss::SweatWhenTired() {
    co_await Until([this] { return IsTired(); });
    RemoveWhenBossDies(Pool::Spawn(*sweat, GetFigure()->Owner()));
}

int FirstBoss::CountRemainingThirds(float hp) const {
    constexpr float roundingTolerance = .001f;
    return int(std::ceil(3 * hp / MaxHp - roundingTolerance));
}

// The last third has no end at which the boss could continue to fight.
std::optional<float> FirstBoss::FindEndOfLostThird() const {
    const int thirdsBeforeHit = CountRemainingThirds(hpBeforeHit);
    const bool hasLostThird = CountRemainingThirds(Hp) < thirdsBeforeHit;
    const bool wasLastThird = thirdsBeforeHit == 1;
    if (!hasLostThird || wasLastThird) return std::nullopt;
    return MaxHp * float(thirdsBeforeHit - 1) / 3;
}

// Called after each hit, before the boss can die.
void FirstBoss::OnDamaged() {
    constexpr float lastInterruptionTime = 30;  // seconds after the start of the fight
    const std::optional<float> endOfThird = FindEndOfLostThird();
    const bool isTooLate = GetFightDuration() > lastInterruptionTime;
    if (!endOfThird || !IsInFirstZones() || isTooLate) return;
    SetHp(*endOfThird);  // the hit takes no more than this third, so it cannot kill the boss
    RunAction(InterruptFight());
}

Routine FirstBoss::InterruptFight() {
    constexpr float exhaustionDuration = 3;  // seconds
    Sound::Play("alert", Owner());
    ClearStatusEffects();
    SetAllCollidersEnabled(true);  // the action that was interrupted may have disabled some of them
    co_await PerformGuardedMove();
    StartInitialCooldowns();
    co_await PlayDazedAnimation(exhaustionDuration, exhaustedAnimation);
}

Routine FirstBoss::PerformGuardedMove() {
    ScopedHold guardHold = isGuarded.SetTemporarily();
    ScopedHold freezeBlock = BlockFreezeAndStun();
    ScopedHold guardEffect = Pool::KeepSpawned(Pool::Spawn(*guard, GetFigure()->Owner()));
    co_await PerformSignatureMove();
}
