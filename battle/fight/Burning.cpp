// How fighters burn. A burn hits its fighter at regular intervals. Most burns end after a while (Burn()), but some last
// until death (BurnToDeath()).
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

namespace {
constexpr double burnInterval = .45;  // seconds between two hits
}

// Replaces a previous burn. Has no effect on a fighter that burns to death.
void Human::Burn(float damageFactor, Human* attacker) {
    if (!CanSufferEffects() || burningToDeath.IsRunning()) return;
    Run(burning, StayBurning(damageFactor, attacker));
}

// The damage of each hit is a share of the burning fighter's own attack damage. The kind of attacker is always `Hero`,
// because only heroes can set fighters on fire.
Routine Human::StayBurning(float damageFactor, Ref<Human> attacker) {
    ScopedHold flames = burnEf ? ShowTemporarily(*burnEf) : ScopedHold();
    const double endTime = Time::Now() + Tuning().TimeBurn;
    while (!Time::HasReached(endTime)) {
        const float damage = Dmg * Tuning().PerDmgBurn * damageFactor;
        const double remainingTime = endTime - Time::Now();
        co_await ApplyBurnDamageAndWait({.Agent = ObjectTag::Hero, .Value = damage, .Source = attacker},
                                        std::min(burnInterval, remainingTime));
    }
}

void Human::BurnToDeath(float healthPercentPerTick) {
    if (!CanSufferEffects() || burningToDeath.IsRunning()) return;
    burning.Kill();
    Run(burningToDeath, BurnUntilRemoved(healthPercentPerTick));
}

Routine Human::BurnUntilRemoved(float healthPercentPerTick) {
    // The last hit removes all remaining health, because a rounding error would otherwise keep the fighter alive.
    constexpr float roundingTolerance = .00001f;
    ScopedHold flames = burnEf ? ShowTemporarily(*burnEf) : ScopedHold();
    while (!IsDead()) {
        const float damage = MaxHp * healthPercentPerTick / 100;
        const bool isLast = std::abs(Hp - damage) < MaxHp * roundingTolerance;
        co_await ApplyBurnDamageAndWait({.Agent = ObjectTag::Fire, .Value = isLast ? Hp : damage}, burnInterval);
    }
}

// Applies the damage of one burn interval and waits for `duration` seconds. The fighter is red at the start.
Routine Human::ApplyBurnDamageAndWait(DamageData damage, double duration) {
    constexpr Color burnRed{.65f, 0, 0};
    constexpr double redDuration = .05;  // seconds
    damage.IsDirect = false;
    damage.IsFlash = false;
    Hit(damage);
    ScopedHold redTint = GetFigure()->ApplyTint(burnRed);
    co_await Seconds(std::min(redDuration, duration));
    redTint.Release();
    co_await Seconds(duration - redDuration);
}

void Human::RemoveBurn() {
    burning.Kill();
    burningToDeath.Kill();
}
