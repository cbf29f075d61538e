#include "battle/enemies/bosses/Boss.h"

#include "battle/attacks/Bullet.h"
#include "battle/attacks/Knife.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

COMPONENT(Boss, SkilledEnemy)

void Boss::UseSkill(int skillIndex) {
    constexpr float hurries = 5;  // times his pace
    if (IsInView(Position())) return SkilledEnemy::UseSkill(skillIndex);
    StepTowards(GetTargetPosition(), hurries);
    SetStatus(HumanStatus::Move);
}

bool Boss::IsInView(Point position) const {
    constexpr float inside = .67f;  // of what the screen shows around him
    Camera* camera = Camera::S();
    return !camera ||
           Rect::FromCenter(GetTargetPosition(), camera->GetVisibleArea().Size() * inside).Contains(position);
}

Routine Boss::RunBeyondDeath(Routine routine) {
    RoutineHandle going;
    Run(going, std::move(routine));
    co_await going;
}

Routine Boss::Fire(FireParams params) {
    float middle = (params.Target - params.Origin->WorldPosition()).AngleDegrees();
    for (int shot = 0; shot < params.Volleys; shot++) {
        for (int i = 0; i < params.ShotsPerVolley; i++) {
            float degrees = middle + params.AngleStep * float(i - params.ShotsPerVolley / 2);
            auto* bullet =
                Shoot(params.Bullet, params.Origin->WorldPosition(), degrees, params.DamageFactor, params.Speed);
            bullet->Owner().Scale = Vec{1, 1} * params.Size;
            bullet->Slow = params.Slow;
        }
        co_await Seconds(params.Interval);
    }
}

Routine Boss::RotateBeams(BeamParams params) {
    auto& ring = *Pool::Spawn<Knife>(*params.Beam, *params.Origin);
    Hold shown = Pool::ReleaseWithHold(ring.Owner());
    ring.Owner().Rotation = (GetTargetPosition() - params.Origin->WorldPosition()).AngleDegrees() - params.AngleOffset;
    ring.Owner().Scale = Vec{1, 1} * params.Size;
    ring.Speed = params.Speed;
    ring.Set(*this, [this, power = params.DamageFactor] {
        Strike strike;
        InitStrike(strike, power);
        return strike;
    });
    ring.SetNet(params.Count);
    float back = params.ReverseDelay > 0 ? params.ReverseDelay : params.Duration;
    for (float left = params.Duration; left > 0; left -= back) {
        co_await FollowTarget(std::min(left, back), params.FollowDistance);
        ring.Speed = -ring.Speed;
    }
    if (!params.OnEnded) co_return;
    for (Bullet* one : ring.Owner().FindAllInChildren<Bullet>()) params.OnEnded(one->Owner().WorldPosition());
}

Routine Boss::RunAura(AuraParams params) {
    Hold shown = ShowWhileHeld(params.Area->Owner());
    params.Area->Owner().Scale = Vec{1, 1} * params.Size;
    params.Area->Every = params.Interval;
    InitStrike(*params.Area, params.DamageFactor);
    params.Area->Ray();
    co_await FollowTarget(params.Duration, params.FollowDistance);
}

TNT& Boss::PlaceBomb(BombParams params) {
    auto& charge = *Pool::Spawn<TNT>(*params.Bomb, World::GetScene());
    charge.Owner().SetWorldPosition(params.Position);
    charge.Owner().Scale = Vec{1, 1} * params.Size;
    InitStrike(charge, params.DamageFactor);
    charge.Slow = {};
    charge.Set(params.FuseTime, params.Size, params.BoltSpeed);
    std::erase_if(pendingBlasts, [](const PendingBlast& one) { return !one.Charge; });
    constexpr float hero = .35f;  // whoever is touched is struck
    float reach = Pool::GetSample(*charge.blast).FindInChildren<Overlap>()->Radius * params.Size + hero;
    pendingBlasts.push_back({charge, reach, Time::Now() + params.FuseTime});
    if (auto* near = charge.Owner().FindInChildren<Overlap>()) {
        InitStrike(*near, params.TouchDamageFactor);
        near->Ray();
    }
    return charge;
}

bool Boss::IsBlastPendingAt(Point position) const {
    constexpr float bite = .3f;  // seconds, from its beginning to the blow
    double soon = Time::Now() + bite + Tuning().InvicibleTimeWhenHit;
    return std::ranges::any_of(pendingBlasts, [&](const PendingBlast& one) {
        return one.Charge && one.ExplosionTime < soon &&
               Distance(position, one.Charge->Owner().WorldPosition()) < one.Radius;
    });
}

void Boss::RemoveOnDeath(Object& marker) { markers.push_back(Pool::ReleaseWithHold(marker)); }

Routine Boss::LeaveFireTrail(FireTrailParams params) {
    for (Point last = Position();; co_await NextStep()) {
        if (Distance(Position(), last) < params.Spacing) continue;
        last = Position();
        Overlap* flame = TriggerBlast(params.Flame, params.Origin->WorldPosition(), params.DamageFactor, params.Size,
                                      params.Duration);
        flame->Every = Tuning().CooldownFire;
    }
}

Hold Boss::HideWhileHeld() {
    Hide();
    return Hold([this, self = Ref<Boss>(*this)] {
        if (!self) return;
        content->SetActive(true);
        SetTangible(true);
    });
}

Routine Boss::FollowTarget(float duration, float minDistance) {
    for (float left = duration; left > 0; left -= Time::Delta()) {
        if (GetDistanceToTarget() > minDistance) StepTowards(GetTargetPosition());
        co_await NextStep();
    }
}

Routine Boss::StandDazed(float duration, std::string animation) {
    sa->Play(animation, true);
    Hold stars = ShowWhileHeld(*stunEf);
    co_await Seconds(duration);
}
