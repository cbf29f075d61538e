// The charge of enemies with skills. The enemy first aims, usually with a warning strip on the ground. Then it runs
// straight ahead and strikes everything in its way. Routines cannot return values, so two members contain the results:
// `attackDirection` and `wasChargeStoppedByObstacle`.
#include "battle/enemies/AlertSkill.h"
#include "battle/enemies/DangerSign.h"
#include "battle/enemies/SkilledEnemy.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "framework/GeometryExtension.h"

Routine SkilledEnemy::AimWithWarning(AimParams params) {
    LoopAnimation(params.Animation);
    AlertSkill& warningStrip = SpawnWarningStrip(params);
    ScopedHold stripHold = Pool::KeepSpawned(warningStrip.Owner());
    co_await KeepFacingTarget(params.AimDuration);
    warningStrip.LockAimDirection(params.LockDuration);
    attackDirection = Direction::FromDegrees(warningStrip.Owner().Rotation);
    co_await Seconds(params.LockDuration);
    auto isNeitherFrozenNorStunned = [this] { return CanAct(); };
    co_await Until(isNeitherFrozenNorStunned);
}

// Spawns a strip that starts at the enemy and turns with its target.
AlertSkill& SkilledEnemy::SpawnWarningStrip(const AimParams& params) {
    Object& stripStart = params.Origin ? *params.Origin : Owner();
    auto& warningStrip = *Pool::Spawn<AlertSkill>(*params.WarningStrip, World::GetScene());
    warningStrip.PointAtTargetOf(*this, stripStart, params.StripWidth);
    return warningStrip;
}

// Faces the target for `duration` seconds, not counting the time while the enemy is frozen or stunned.
Routine SkilledEnemy::KeepFacingTarget(float duration) {
    float remainingTime = duration;
    while (remainingTime > 0) {
        if (CanAct()) {
            remainingTime -= Time::Delta();
            FaceTarget();
        }
        co_await NextStep();
    }
}

Routine SkilledEnemy::Charge(ChargeParams params) {
    ScopedHold dangerSign = ShowDangerSign(*this);
    co_await ChooseChargeDirection(params.Aim);
    FaceTowards(attackDirection.X());
    LoopAnimation(params.RunAnimation);
    co_await ChargeForward(params);
    if (IsBoss()) touchStrike = CreateStrike(params.DamageFactor);  // from now on, touching a boss hurts as much
    if (!params.EndAnimation.empty()) co_await PlayAnimation(params.EndAnimation);
}

// Sets `attackDirection` to the direction of the target. If there is a warning strip, the enemy aims for a while first.
Routine SkilledEnemy::ChooseChargeDirection(AimParams params) {
    if (params.WarningStrip) {
        const float bodyWidth = 2 * touch->Radius;
        params.StripWidth = bodyWidth;
        co_await AimWithWarning(params);
    } else {
        attackDirection = Direction(GetTargetPosition() - Position());
    }
}

Routine SkilledEnemy::ChargeForward(ChargeParams params) {
    if (puff) puff->Play();
    ScopedHold freezeBlock = params.IsUnstoppable ? BlockFreezeAndStun() : ScopedHold();
    ScopedHold trailHold = trail ? ShowTemporarily(*trail) : ScopedHold();
    co_await RunForwardAndStrike(params);
}

// Makes the enemy run forward for `params.Duration` seconds, or until an obstacle blocks the way. The time in which the
// enemy is frozen or stunned does not count.
Routine SkilledEnemy::RunForwardAndStrike(ChargeParams params) {
    const Strike strike = CreateStrike(params.DamageFactor);
    std::vector<Collider*> struckTargets;
    const Vec velocity = GetChargeVelocity(params.Speed);
    float remainingTime = params.Duration;
    wasChargeStoppedByObstacle = false;
    while (remainingTime > 0 && !wasChargeStoppedByObstacle) {
        if (CanAct()) {
            remainingTime -= Time::Delta();
            Owner().Position += velocity * Time::Delta();
            StrikeNewTargets(strike, struckTargets);
            const std::vector<Collider*> obstacles = FindObstaclesAhead();
            if (params.BreaksProps) BreakProps(obstacles, strike.Damage);
            wasChargeStoppedByObstacle = !obstacles.empty();
        }
        co_await NextStep();
    }
}

// Returns the velocity of a charge. Ordinary enemies move at `speed` in all directions. Bosses are up to 41 % faster in
// diagonal directions: `speed` is the greater of their horizontal and vertical speed.
Vec SkilledEnemy::GetChargeVelocity(float speed) const {
    const Vec direction = IsBoss() ? GeometryExtension::MaxNormalized(attackDirection) : Vec(attackDirection);
    return direction * speed;
}

void SkilledEnemy::StrikeNewTargets(const Strike& strike, std::vector<Collider*>& struckTargets) {
    const Shape body = Shape::MakeCircle(Position(), touch->Radius);
    for (Collider* target : FindAttackTargets(body, this, touch->Sees, touch->Only)) {
        const bool wasAlreadyStruck = std::ranges::find(struckTargets, target) != struckTargets.end();
        if (wasAlreadyStruck) continue;
        struckTargets.push_back(target);
        strike.ApplyTo(*target, Position());
    }
}

// Checks a circle in front of the enemy. The circle is narrower than the body, so that walls beside the enemy do not
// count.
std::vector<Collider*> SkilledEnemy::FindObstaclesAhead() const {
    constexpr float lookAhead = .4f, radiusFactor = .8f;
    const Point center = Position() + attackDirection * lookAhead;
    return Physics::FindColliders(Shape::MakeCircle(center, touch->Radius * radiusFactor), Obstacles);
}

void SkilledEnemy::BreakProps(const std::vector<Collider*>& obstacles, const DamageData& damage) {
    for (Collider* obstacle : obstacles) {
        if (!obstacle->IsActive()) continue;  // already broken
        if (auto* prop = obstacle->Owner().FindComponentInParents<IBreak>()) prop->OnBreak(damage);
    }
}
