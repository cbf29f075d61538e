#include "battle/enemies/bosses/Boss.h"

#include "battle/attacks/Bullet.h"
#include "battle/attacks/Knife.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

COMPONENT(Boss, SkilledEnemy)

void Boss::UseSkill(int skillIndex) {
    constexpr float returnSpeedFactor = 5;  // multiplies the speed while the boss returns into view
    if (IsInView(Position())) return SkilledEnemy::UseSkill(skillIndex);
    StepTowards(GetTargetPosition(), returnSpeedFactor);
    SetStatus(HumanStatus::Move);
}

bool Boss::IsInView(Point position) const {
    constexpr float viewShare = .67f;  // share of the visible area that counts as "in view"
    Camera* camera = Camera::GetCurrent();
    return !camera ||
           Rect::FromCenter(GetTargetPosition(), camera->GetVisibleArea().Size() * viewShare).Contains(position);
}

Routine Boss::RunEvenAfterDeath(Routine routine) {
    RoutineHandle handle;
    Run(handle, std::move(routine));
    co_await handle;
}

Routine Boss::FireVolleys(FireParams params) {
    float centerAngle = (params.Target - params.Origin->WorldPosition()).AngleDegrees();
    for (int volley = 0; volley < params.Volleys; volley++) {
        for (int i = 0; i < params.ShotsPerVolley; i++) {
            float degrees = centerAngle + params.AngleStep * float(i - params.ShotsPerVolley / 2);
            auto* bullet =
                Shoot(params.Bullet, params.Origin->WorldPosition(), degrees, params.DamageFactor, params.Speed);
            bullet->Owner().Scale = Vec{1, 1} * params.Size;
            bullet->Slow = params.Slow;
        }
        co_await Seconds(params.Interval);
    }
}

Routine Boss::RotateBeams(BeamParams params) {
    auto& beams = *Pool::Spawn<Knife>(*params.Beam, *params.Origin);
    Hold beamsHold = Pool::KeepSpawned(beams.Owner());
    beams.Owner().Rotation = (GetTargetPosition() - params.Origin->WorldPosition()).AngleDegrees() - params.AngleOffset;
    beams.Owner().Scale = Vec{1, 1} * params.Size;
    beams.Speed = params.Speed;
    beams.Set(*this, [this, damageFactor = params.DamageFactor] {
        Strike strike;
        InitStrike(strike, damageFactor);
        return strike;
    });
    beams.SetNet(params.Count);
    float interval = params.ReverseDelay > 0 ? params.ReverseDelay : params.Duration;
    for (float remaining = params.Duration; remaining > 0; remaining -= interval) {
        co_await FollowTarget(std::min(remaining, interval), params.FollowDistance);
        beams.Speed = -beams.Speed;
    }
    if (!params.OnEnded) co_return;
    for (Bullet* beam : beams.Owner().FindComponentsInChildren<Bullet>()) params.OnEnded(beam->Owner().WorldPosition());
}

Routine Boss::DamageNearbyTargets(AuraParams params) {
    Hold areaHold = ShowTemporarily(params.Area->Owner());
    params.Area->Owner().Scale = Vec{1, 1} * params.Size;
    params.Area->Every = params.Interval;
    InitStrike(*params.Area, params.DamageFactor);
    params.Area->Ray();
    co_await FollowTarget(params.Duration, params.FollowDistance);
}

TNT& Boss::PlaceBomb(BombParams params) {
    auto& bomb = *Pool::Spawn<TNT>(*params.Bomb, World::GetScene());
    bomb.Owner().SetWorldPosition(params.Position);
    bomb.Owner().Scale = Vec{1, 1} * params.Size;
    InitStrike(bomb, params.DamageFactor);
    bomb.Slow = {};
    bomb.Set(params.FuseTime, params.Size, params.BoltSpeed);
    std::erase_if(pendingBlasts, [](const PendingBlast& blast) { return !blast.Bomb; });
    constexpr float heroRadius = .35f;
    float reach =
        Pool::GetSampleObject(*bomb.blast).FindComponentInChildren<Overlap>()->Radius * params.Size + heroRadius;
    pendingBlasts.push_back({bomb, reach, Time::Now() + params.FuseTime});
    if (auto* touchArea = bomb.Owner().FindComponentInChildren<Overlap>()) {
        InitStrike(*touchArea, params.TouchDamageFactor);
        touchArea->Ray();
    }
    return bomb;
}

bool Boss::IsBlastPendingAt(Point position) const {
    constexpr float biteDuration = .3f;  // seconds from the start of a bite to its strike
    double immunityEnd = Time::Now() + biteDuration + Tuning().InvicibleTimeWhenHit;
    return std::ranges::any_of(pendingBlasts, [&](const PendingBlast& blast) {
        return blast.Bomb && blast.ExplosionTime < immunityEnd &&
               Distance(position, blast.Bomb->Owner().WorldPosition()) < blast.Radius;
    });
}

void Boss::ReleaseOnDeath(Object& marker) { markers.push_back(Pool::KeepSpawned(marker)); }

Routine Boss::LeaveFireTrail(FireTrailParams params) {
    Point lastPosition = Position();
    for (;;) {
        if (Distance(Position(), lastPosition) >= params.Spacing) {
            lastPosition = Position();
            Overlap* flame = TriggerBlast(params.Flame, params.Origin->WorldPosition(), params.DamageFactor,
                                          params.Size, params.Duration);
            flame->Every = Tuning().CooldownFire;
        }
        co_await NextStep();
    }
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
    for (float remaining = duration; remaining > 0; remaining -= Time::Delta()) {
        if (GetDistanceToTarget() > minDistance) StepTowards(GetTargetPosition());
        co_await NextStep();
    }
}

Routine Boss::PlayDazedAnimation(float duration, std::string animation) {
    LoopAnimation(animation);
    Hold effect = ShowTemporarily(*stunEf);
    co_await Seconds(duration);
}
