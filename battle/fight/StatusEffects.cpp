// Effects that a fighter suffers for a while: freezing, stunning, burning, slow effects and pushes.
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

namespace {
constexpr Color iceBlue{.27f, .53f, 1}, burnRed{.65f, 0, 0};
constexpr double burnInterval = .45;
constexpr double redDuration = .05;  // seconds; the fighter is tinted red at the start of each interval
}  // namespace

// The cause of the freeze only matters to heroes, who override this function.
void Human::Freeze(float duration, ObjectTag) {
    const bool canFreeze = freeze && CanSufferEffects() && !IsFrozen();
    if (canFreeze) Run(freezing, StayFrozen(duration));
}

Routine Human::StayFrozen(float duration) {
    ScopedHold animationPause = sa->PauseAnimation();
    ScopedHold tintHold = sa->ApplyTint(iceBlue);
    ScopedHold iceHold = ShowTemporarily(*freeze);
    co_await Seconds(duration);
}

void Human::Stun(float duration) {
    const bool canStun = stunEf && CanSufferEffects() && !IsStunned();
    if (canStun) Run(stunning, StayStunned(duration));
}

Routine Human::StayStunned(float duration) {
    pushing.Kill();
    if (rb) rb->Stop();
    ScopedHold animationPause = sa->PauseAnimation();
    ScopedHold starsHold = ShowTemporarily(*stunEf);
    co_await Seconds(duration);
}

// Replaces a previous burn. Has no effect on a fighter that already burns because of BurnTime().
void Human::Burn(float damageFactor, Human* attacker) {
    if (!CanSufferEffects() || burningToDeath.IsRunning()) return;
    Run(burning, StayBurning(damageFactor, attacker));
}

// The damage of each hit is a share of the burning fighter's own attack damage. `Agent`, the kind of attacker, is
// always `Hero`, because only heroes can set fighters on fire.
Routine Human::StayBurning(float damageFactor, Ref<Human> attacker) {
    ScopedHold flames = burnEf ? ShowTemporarily(*burnEf) : ScopedHold();
    const double endTime = Time::Now() + Tuning().TimeBurn;
    while (!Time::HasReached(endTime)) {
        co_await ApplyBurnDamageAndWait(
            {.Agent = ObjectTag::Hero, .Value = Dmg * Tuning().PerDmgBurn * damageFactor, .Source = attacker},
            std::min(burnInterval, endTime - Time::Now()));
    }
}

// Burns the fighter until death, despite the function's name.
void Human::BurnTime(float healthPercentPerTick) {
    if (!CanSufferEffects() || burningToDeath.IsRunning()) return;
    burning.Kill();
    Run(burningToDeath, BurnUntilRemoved(healthPercentPerTick));
}

Routine Human::BurnUntilRemoved(float healthPercentPerTick) {
    // The last hit removes all remaining health, because a rounding error would otherwise keep the fighter alive.
    constexpr float roundingTolerance = .00001f;
    ScopedHold flames = burnEf ? ShowTemporarily(*burnEf) : ScopedHold();
    while (!IsDead()) {
        float damage = MaxHp * healthPercentPerTick / 100;
        bool isLast = std::abs(Hp - damage) < MaxHp * roundingTolerance;
        co_await ApplyBurnDamageAndWait({.Agent = ObjectTag::Fire, .Value = isLast ? Hp : damage}, burnInterval);
    }
}

// Applies the damage of one burn interval and waits for `duration` seconds.
Routine Human::ApplyBurnDamageAndWait(DamageData damage, double duration) {
    damage.IsDirect = false;
    damage.IsFlash = false;
    Hit(damage);
    ScopedHold redTint = sa->ApplyTint(burnRed);
    co_await Seconds(std::min(redDuration, duration));
    redTint.Release();
    co_await Seconds(duration - redDuration);
}

void Human::RemoveBurn() {
    burning.Kill();
    burningToDeath.Kill();
}

// A fighter can have only one slow effect for each cause. If there already is an effect with the same cause, a new
// effect without a time limit replaces the old effect. A new effect with a time limit only extends the old effect.
void Human::AddSlow(const SlowData& slow) {
    if (!slow.HasTimeLimit()) RemoveSlow(slow.Agent);
    ActiveSlow* previousSlow = FindSlowEffect(slow.Agent);
    if (previousSlow) previousSlow->Data.Duration = std::max(previousSlow->Data.Duration, slow.Duration);
    else ApplySlowEffect(slow);
}

void Human::ApplySlowEffect(const SlowData& slow) {
    const bool tintsFighter = slow.IsColor && sa;
    ScopedHold speedHold = SpeedMove.AddSlowdown(slow.Percent);
    ScopedHold tintHold = tintsFighter ? sa->ApplyTint(iceBlue) : ScopedHold();
    slows.push_back({slow, std::move(speedHold), std::move(tintHold)});
}

Human::ActiveSlow* Human::FindSlowEffect(ObjectTag cause) {
    auto found = std::ranges::find(slows, cause, [](const ActiveSlow& slow) { return slow.Data.Agent; });
    return found == slows.end() ? nullptr : &*found;
}

void Human::RemoveSlow(ObjectTag cause) {
    std::erase_if(slows, [&](ActiveSlow& slow) { return slow.Data.Agent == cause; });
}

// Ends slow effects whose time is over.
void Human::Update() {
    std::erase_if(slows, [](ActiveSlow& slow) {
        if (!slow.Data.HasTimeLimit()) return false;
        slow.Data.Duration -= Time::Delta();
        return slow.Data.Duration <= 0;
    });
}

// Pushes the fighter away from the center of an explosion, which is called `Form`.
void Human::ExplosionForce(const ExplosionForceData& force) {
    if (IsDead() || !rb) return;
    Run(pushing, ApplyPush(Direction(Position() - force.Form) * force.Value));
}

Routine Human::ApplyPush(Vec impulse) {
    constexpr double pushDuration = .1;
    rb->Stop();
    rb->ApplyImpulse(impulse);
    co_await Seconds(pushDuration);
    rb->Stop();
}

void Human::ClearStatusEffects() {
    for (RoutineHandle status : {freezing, stunning, burning, burningToDeath, pushing}) status.Kill();
    std::erase_if(slows, [](const ActiveSlow& slow) { return slow.Data.HasTimeLimit(); });
    if (rb) rb->Stop();
}
