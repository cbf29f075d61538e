// Effects that a fighter suffers for a while: freezing, stunning and pushes. Burning.cpp and Slowing.cpp contain the
// others.
#include "battle/fight/Human.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"

// The cause of the freeze only matters to heroes, who override this function.
void Human::Freeze(float duration, ObjectTag) {
    const bool canFreeze = freeze && CanSufferEffects() && !IsFrozen();
    if (canFreeze) Run(freezing, StayFrozen(duration));
}

Routine Human::StayFrozen(float duration) {
    ScopedHold animationPause = GetFigure()->PauseAnimation();
    ScopedHold tintHold = GetFigure()->ApplyTint(iceTint);
    ScopedHold iceHold = ShowTemporarily(*freeze);
    co_await Seconds(duration);
}

void Human::Stun(float duration) {
    const bool canStun = stunEf && CanSufferEffects() && !IsStunned();
    if (canStun) Run(stunning, StayStunned(duration));
}

Routine Human::StayStunned(float duration) {
    pushing.Kill();
    if (GetBody()) GetBody()->Stop();
    ScopedHold animationPause = GetFigure()->PauseAnimation();
    ScopedHold starsHold = ShowTemporarily(*stunEf);
    co_await Seconds(duration);
}

void Human::ExplosionForce(const ExplosionForceData& force) {
    if (IsDead() || !GetBody()) return;
    const Direction awayFromExplosion(Position() - force.Center());
    Run(pushing, ApplyPush(awayFromExplosion * force.Value));
}

Routine Human::ApplyPush(Vec impulse) {
    constexpr double pushDuration = .1;
    GetBody()->Stop();
    GetBody()->ApplyImpulse(impulse);
    co_await Seconds(pushDuration);
    GetBody()->Stop();
}

// Slow effects without a time limit remain, because their causes end them, for example when the fighter leaves a swamp.
void Human::ClearStatusEffects() {
    for (RoutineHandle status : {freezing, stunning, burning, burningToDeath, pushing}) status.Kill();
    std::erase_if(slows, [](const ActiveSlow& slow) { return slow.Data.HasTimeLimit(); });
    if (GetBody()) GetBody()->Stop();
}
