// How the robot rotates beams around itself. It walks back to the middle of the fenced area first.
#include "battle/enemies/bosses/EnemyIronBoss.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"

Routine EnemyIronBoss::FireRotatingBeams() {
    co_await WalkAndWarnOfBeams();
    LoopAnimation("Skill2");
    co_await RunEvenAfterDeath(RunRotatingAttack(GetBeamParams()));
}

Routine EnemyIronBoss::WalkAndWarnOfBeams() {
    ScopedHold reachHold = ShowTemporarily(*settings.BeamReachRing());
    co_await WalkToBeamPosition();
    co_await PlayAnimation("Warning");
}

// Walks to the spawn position. If this position is out of view, walks close to the target instead. Gives up after twice
// the distance, in case an obstacle blocks the way.
Routine EnemyIronBoss::WalkToBeamPosition() {
    constexpr float tolerance = .1f, maxDetourFactor = 2;
    const Point goal = IsInView(spawnPosition) ? spawnPosition : GetPositionCloseToTarget();
    LoopAnimation("Move");
    float remainingWalkBudget = maxDetourFactor * Distance(Position(), goal);
    while (remainingWalkBudget > 0 && Distance(Position(), goal) > tolerance) {
        remainingWalkBudget -= StepTowards(goal);
        co_await NextStep();
    }
}

Point EnemyIronBoss::GetPositionCloseToTarget() const {
    const Direction fromTarget(Position() - GetTargetPosition());
    return GetTargetPosition() + fromTarget * settings.BeamReach();
}

Boss::RotatingAttackParams EnemyIronBoss::GetBeamParams() const {
    return {.Attack = settings.RotatingBeams(),
            .Center = settings.BeamCenter(),
            .PartCount = settings.BeamCount(),
            .DegreesPastTarget = settings.BeamDegreesPastTarget(),
            .Speed = settings.BeamRotationSpeed(),
            .DamageFactor = settings.BeamDamageFactor(),
            .Size = settings.BeamSize() * scale,
            .Duration = settings.BeamDuration(),
            .ReverseInterval = settings.BeamReverseInterval()};
}
