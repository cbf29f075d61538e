#include "battle/enemies/bosses/Boss.h"

#include "battle/attacks/Bullet.h"
#include "battle/attacks/Knife.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

COMPONENT(Boss, SkilledEnemy);

namespace {
// Calls `callback` with the position of each rotating part, for example of each beam.
void ForEachPart(RotatingAttack& attack, const std::function<void(Point)>& callback) {
    for (const Bullet* part : attack.Owner().FindComponentsInChildren<Bullet>())
        callback(part->Owner().WorldPosition());
}
}  // namespace

void Boss::UseSkill(Skill& skill) {
    constexpr float returnSpeedFactor = 5;  // multiplies the speed while the boss returns into view
    if (IsInView(Position())) {
        SkilledEnemy::UseSkill(skill);
    } else {
        StepTowards(GetTargetPosition(), returnSpeedFactor);
        SetStatus(HumanStatus::Move);
    }
}

bool Boss::IsInView(Point position) const {
    constexpr float viewShare = .67f;  // share of the visible area that counts as "in view"
    const Camera* camera = Camera::GetCurrent();
    if (!camera) return true;
    const Vec viewSize = camera->GetVisibleArea().Size() * viewShare;
    return Rect::FromCenter(GetTargetPosition(), viewSize).Contains(position);
}

Routine Boss::RunEvenAfterDeath(Routine routine) {
    RoutineHandle handle;
    Run(handle, std::move(routine));
    co_await handle;
}

Routine Boss::FireVolleys(FireParams params) {
    const float targetAngle = (params.Target - params.Origin->WorldPosition()).AngleDegrees();
    for (int i = 0; i < params.Volleys; i++) {
        FireVolley(params, targetAngle);
        co_await Seconds(params.Interval);
    }
}

void Boss::FireVolley(const FireParams& params, float targetAngle) {
    const int shotAtTarget = params.ShotsPerVolley / 2;  // flies exactly towards the target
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
    RotatingAttack& rotatingAttack = SpawnRotatingAttack(params);
    ScopedHold attackHold = Pool::KeepSpawned(rotatingAttack.Owner());
    const bool changesDirection = params.ReverseInterval > 0;
    const float timePerDirection = changesDirection ? params.ReverseInterval : params.Duration;
    float remainingTime = params.Duration;
    while (remainingTime > 0) {
        co_await FollowTarget(std::min(remainingTime, timePerDirection), params.StopDistance);
        remainingTime -= timePerDirection;
        if (changesDirection) rotatingAttack.Speed = -rotatingAttack.Speed;
    }
    if (params.OnPartEnded) ForEachPart(rotatingAttack, params.OnPartEnded);
}

RotatingAttack& Boss::SpawnRotatingAttack(const RotatingAttackParams& params) {
    const float targetAngle = (GetTargetPosition() - params.Center->WorldPosition()).AngleDegrees();
    auto& rotatingAttack = *Pool::Spawn<RotatingAttack>(*params.Attack, *params.Center);
    rotatingAttack.Owner().Rotation = targetAngle - params.DegreesPastTarget;
    rotatingAttack.Owner().Scale = Vec{1, 1} * params.Size;
    rotatingAttack.Speed = params.Speed;
    rotatingAttack.SetAttackerAndStrike(*this, [this, factor = params.DamageFactor] { return CreateStrike(factor); });
    rotatingAttack.SetBladeCount(params.PartCount);
    return rotatingAttack;
}

Routine Boss::FollowTargetWithDamageArea(DamageAreaParams params) {
    Overlap& area = *params.Area;
    ScopedHold areaHold = ShowTemporarily(area.Owner());
    area.Owner().Scale = Vec{1, 1} * params.Size;
    area.StrikeInterval = params.Interval;
    StartAreaAttack(area, params.DamageFactor);
    co_await FollowTarget(params.Duration, params.StopDistance);
}

TNT& Boss::PlaceExplosive(ExplosiveParams params) {
    auto& explosive = *Pool::Spawn<TNT>(*params.Prefab, World::GetScene());
    explosive.Owner().SetWorldPosition(params.Position);
    explosive.Owner().Scale = Vec{1, 1} * params.Size;
    InitStrike(explosive, params.DamageFactor);
    explosive.Slow = params.Slow;
    const float blastSize = params.Size;
    explosive.StartFuse(params.FuseTime, blastSize, params.FallSpeed);
    RememberPendingBlast(explosive, blastSize, params.FuseTime);
    if (auto* touchArea = explosive.Owner().FindComponentInChildren<Overlap>())
        StartAreaAttack(*touchArea, params.TouchDamageFactor);
    return explosive;
}

void Boss::RememberPendingBlast(TNT& bomb, float blastSize, float fuseTime) {
    constexpr float heroRadius = .35f;
    std::erase_if(pendingBlasts, [](const PendingBlast& blast) { return !blast.Bomb; });
    const float blastRadius = Pool::GetPrototype(*bomb.blast).FindComponentInChildren<Overlap>()->Radius;
    pendingBlasts.push_back(
        {.Bomb = bomb, .Radius = blastRadius * blastSize + heroRadius, .ExplosionTime = Time::Now() + fuseTime});
}

// A bitten target is immune for a moment. Returns true if a bite that starts now would make the target immune at the
// moment of a blast that would otherwise hit the target.
bool Boss::ShouldWaitForPendingBlast() const {
    constexpr float biteDuration = .3f;  // seconds from the start of a bite to its strike
    const float immunityDurationAfterBite = Tuning().InvicibleTimeWhenHit;
    const double immunityEndTime = Time::Now() + biteDuration + immunityDurationAfterBite;
    const Point targetPosition = GetTargetPosition();
    return std::ranges::any_of(pendingBlasts, [&](const PendingBlast& blast) {
        if (!blast.Bomb) return false;
        const bool reachesTarget = Distance(targetPosition, blast.Bomb->Owner().WorldPosition()) < blast.Radius;
        return reachesTarget && blast.ExplosionTime < immunityEndTime;
    });
}

void Boss::RemoveWhenBossDies(Object& markerOrShot) { markers.push_back(Pool::KeepSpawned(markerOrShot)); }

Routine Boss::LeaveFireTrail(FireTrailParams params) {
    Point lastFlamePosition = Position();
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
    const float strikeInterval = Tuning().CooldownFire;
    Overlap* flame = SpawnDamageArea({.Area = params.Flame,
                                      .Position = params.Origin->WorldPosition(),
                                      .DamageFactor = params.DamageFactor,
                                      .Size = params.Size},
                                     params.Duration);
    flame->StrikeInterval = strikeInterval;
}

ScopedHold Boss::HideBoss() {
    Hide();
    return ScopedHold([this, self = Ref<Boss>(*this)] {
        if (!self) return;
        content->SetActive(true);
        SetAllCollidersEnabled(true);
    });
}

Routine Boss::FollowTarget(float duration, float minDistance) {
    for (float remainingTime = duration; remainingTime > 0; remainingTime -= Time::Delta()) {
        if (GetDistanceToTarget() > minDistance) StepTowards(GetTargetPosition());
        co_await NextStep();
    }
}

Routine Boss::PlayDazedAnimation(float duration, std::string animation) {
    LoopAnimation(animation);
    ScopedHold starsHold = ShowTemporarily(*stunEf);
    co_await Seconds(duration);
}
