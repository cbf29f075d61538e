// Attacks that several bosses use: volleys of bullets, rotating parts, damage around the boss, and trails of fire.
#include "battle/attacks/Bullet.h"
#include "battle/attacks/RotatingRing.h"
#include "battle/enemies/bosses/Boss.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

Routine Boss::FireVolleys(FireParams params) {
    const float targetAngle = (params.Target - params.Origin->WorldPosition()).AngleDegrees();
    for (int i = 0; i < params.Volleys; i++) {
        FireVolley(params, targetAngle);
        co_await Seconds(params.Interval);
    }
}

void Boss::FireVolley(const FireParams& params, float targetAngle) {
    const int shotAtTarget = params.ShotsPerVolley / 2;  // an even number of shots has one more on the right of it
    for (int shot = 0; shot < params.ShotsPerVolley; shot++) {
        BulletEnemy& bullet = *Shoot({.Bullet = params.Bullet,
                                      .Origin = params.Origin->WorldPosition(),
                                      .Angle = targetAngle + params.AngleStep * float(shot - shotAtTarget),
                                      .DamageFactor = params.DamageFactor,
                                      .Speed = params.Speed});
        bullet.Owner().Scale = Vec{1, 1} * params.Size;
        bullet.Slow = params.Slow;
    }
}

Routine Boss::RunRotatingAttack(RotatingAttackParams params) {
    RotatingRing& attack = SpawnRotatingAttack(params);
    ScopedHold attackHold = Pool::KeepSpawned(attack.Owner());
    const bool changesDirection = params.ReverseInterval > 0;
    const float timePerDirection = changesDirection ? params.ReverseInterval : params.Duration;
    float remainingTime = params.Duration;
    while (remainingTime > 0) {
        co_await FollowTarget(std::min(remainingTime, timePerDirection), params.StopDistance);
        remainingTime -= timePerDirection;
        if (remainingTime > 0) attack.Speed = -attack.Speed;
    }
    if (!params.OnPartEnded) co_return;
    for (const Bullet* part : attack.Owner().FindComponentsInChildren<Bullet>())
        params.OnPartEnded(part->Owner().WorldPosition());
}

RotatingRing& Boss::SpawnRotatingAttack(const RotatingAttackParams& params) {
    const float targetAngle = (GetTargetPosition() - params.Center->WorldPosition()).AngleDegrees();
    auto& attack = *Pool::Spawn<RotatingRing>(*params.Attack, *params.Center);
    attack.Owner().Rotation = targetAngle - params.DegreesPastTarget;
    attack.Owner().Scale = Vec{1, 1} * params.Size;
    attack.Speed = params.Speed;
    attack.SetAttackerAndStrike(*this, [this, factor = params.DamageFactor] { return CreateStrike(factor); });
    attack.SetPartCount(params.PartCount);
    return attack;
}

Routine Boss::FollowTargetWithDamageArea(DamageAreaParams params) {
    Overlap& area = *params.Area;
    ScopedHold areaHold = ShowTemporarily(area.Owner());
    area.Owner().Scale = Vec{1, 1} * params.Size;
    area.StrikeInterval = params.Interval;
    StartAreaAttack(area, params.DamageFactor);
    co_await FollowTarget(params.Duration, params.StopDistance);
}

Routine Boss::LeaveFireTrail(FireTrailParams params) {
    for (;;) {
        const bool isFlameDue = Distance(Position(), lastFlamePosition) >= params.Spacing;
        if (isFlameDue) {
            LeaveFlame(params);
            lastFlamePosition = Position();
        }
        co_await NextStep();
    }
}

void Boss::LeaveFlame(const FireTrailParams& params) {
    Overlap* flame = SpawnDamageArea({.Area = params.Flame,
                                      .Position = params.Origin->WorldPosition(),
                                      .DamageFactor = params.DamageFactor,
                                      .Size = params.Size},
                                     params.Duration);
    flame->StrikeInterval = Tuning().CooldownFire;
}
