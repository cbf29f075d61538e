#include "battle/enemies/bosses/Boss.h"

#include "battle/attacks/Bullet.h"
#include "battle/attacks/Knife.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

COMPONENT(Boss, SkilledEnemy);

namespace {
// Removes a slow that the bomb may still have from its previous use, because bombs are pooled.
void ResetSlow(TNT& bomb) { bomb.Slow = {}; }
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

void Boss::FireVolley(const FireParams& params, float centerAngle) {
    for (int i = 0; i < params.ShotsPerVolley; i++) {
        const int stepsFromCenter = i - params.ShotsPerVolley / 2;
        BulletEnemy& bullet = *Shoot({.Bullet = params.Bullet,
                                      .Origin = params.Origin->WorldPosition(),
                                      .Angle = centerAngle + params.AngleStep * float(stepsFromCenter),
                                      .DamageFactor = params.DamageFactor,
                                      .Speed = params.Speed});
        bullet.Owner().Scale = Vec{1, 1} * params.Size;
        bullet.Slow = params.Slow;
    }
}

Routine Boss::RotateBeams(BeamParams params) {
    RotatingBeams& beams = SpawnBeams(params);
    Hold beamsHold = Pool::KeepSpawned(beams.Owner());
    const bool changesDirection = params.ReverseDelay > 0;
    const float interval = changesDirection ? params.ReverseDelay : params.Duration;
    float remainingTime = params.Duration;
    while (remainingTime > 0) {
        co_await FollowTarget(std::min(remainingTime, interval), params.StopDistance);
        remainingTime -= interval;
        if (changesDirection) beams.Speed = -beams.Speed;
    }
    if (!params.OnBeamEnded) co_return;
    for (const Bullet* beam : beams.Owner().FindComponentsInChildren<Bullet>())
        params.OnBeamEnded(beam->Owner().WorldPosition());
}

RotatingBeams& Boss::SpawnBeams(const BeamParams& params) {
    const float targetAngle = (GetTargetPosition() - params.Origin->WorldPosition()).AngleDegrees();
    const float startAngle = targetAngle - params.ClockwiseOffset;
    auto& beams = *Pool::Spawn<RotatingBeams>(*params.Beam, *params.Origin);
    beams.Owner().Rotation = startAngle;
    beams.Owner().Scale = Vec{1, 1} * params.Size;
    beams.Speed = params.Speed;
    beams.SetAttack(*this, [this, factor = params.DamageFactor] { return CreateStrike(factor); });
    beams.SetCount(params.Count);
    return beams;
}

Routine Boss::FollowTargetWithAura(AuraParams params) {
    Overlap& area = *params.Area;
    Hold areaHold = ShowTemporarily(area.Owner());
    area.Owner().Scale = Vec{1, 1} * params.Size;
    area.StrikeInterval = params.Interval;
    StrikeTargetsIn(area, params.DamageFactor);
    co_await FollowTarget(params.Duration, params.StopDistance);
}

TNT& Boss::PlaceBomb(BombParams params) {
    auto& bomb = *Pool::Spawn<TNT>(*params.Bomb, World::GetScene());
    bomb.Owner().SetWorldPosition(params.Position);
    bomb.Owner().Scale = Vec{1, 1} * params.Size;
    InitStrike(bomb, params.DamageFactor);
    ResetSlow(bomb);
    const float blastSize = params.Size;
    bomb.Set(params.FuseTime, blastSize, params.FallSpeed);
    RememberPendingBlast(bomb, blastSize, params.FuseTime);
    if (auto* touchArea = bomb.Owner().FindComponentInChildren<Overlap>())
        StrikeTargetsIn(*touchArea, params.TouchDamageFactor);
    return bomb;
}

void Boss::RememberPendingBlast(TNT& bomb, float blastSize, float fuseTime) {
    constexpr float heroRadius = .35f;
    std::erase_if(pendingBlasts, [](const PendingBlast& blast) { return !blast.Bomb; });
    const float blastRadius = Pool::GetSampleObject(*bomb.blast).FindComponentInChildren<Overlap>()->Radius;
    pendingBlasts.push_back(
        {.Bomb = bomb, .Radius = blastRadius * blastSize + heroRadius, .ExplosionTime = Time::Now() + fuseTime});
}

// Whether a blast would reach the target while it is still immune because of a bite that starts now.
bool Boss::WouldBiteProtectFromBlast() const {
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

void Boss::ReleaseOnDeath(Object& marker) { markers.push_back(Pool::KeepSpawned(marker)); }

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

Hold Boss::HideBoss() {
    Hide();
    return Hold([this, self = Ref<Boss>(*this)] {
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
    Hold starsHold = ShowTemporarily(*stunEf);
    co_await Seconds(duration);
}
