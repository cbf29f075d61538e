// The charge of enemies with skills:
// 1. AimWithWarning(): the enemy aims, and a warning strip on the ground shows the direction.
// 2. RunForwardAndStrike(): it runs straight ahead for a while and strikes everything in its way. An obstacle stops it.
//
// Routines cannot return values. So they get a pointer to a variable of their caller, who waits for the result.
#include "battle/enemies/DangerSign.h"
#include "battle/enemies/SkilledEnemy.h"
#include "battle/enemies/WarningStrip.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "framework/GeometryExtension.h"

Routine SkilledEnemy::Charge(ChargeParams params, bool* hasHitObstacle) {
    ScopedHold dangerSign = ShowDangerSign(*this);
    Direction direction(GetTargetPosition() - Position());
    if (params.Aim.WarningStrip) {
        params.Aim.StripWidth = 2 * touch->Radius;  // the width of the enemy's body
        co_await AimWithWarning(params.Aim, &direction);
    }
    FaceTowards(direction.X());
    LoopAnimation(params.RunAnimation);
    co_await RunForwardAndStrike(params, direction, hasHitObstacle);
    // From its first charge until its death, touching a boss hurts as much as its charge; see OnCollision().
    if (IsBoss()) touchStrike = CreateStrike(params.DamageFactor);
    if (!params.EndAnimation.empty()) co_await PlayAnimation(params.EndAnimation);
}

// The strip turns with the target for a while. Then the direction is locked, and the target can still step aside.
Routine SkilledEnemy::AimWithWarning(AimParams params, Direction* lockedDirection) {
    LoopAnimation(params.Animation);
    WarningStrip& strip = SpawnWarningStrip(params);
    ScopedHold stripHold = Pool::KeepSpawned(strip.Owner());
    co_await KeepFacingTarget(params.AimDuration);
    strip.LockAimDirection(params.LockDuration);
    *lockedDirection = Direction::FromDegrees(strip.Owner().Rotation);
    co_await Seconds(params.LockDuration);
    co_await Until([this] { return CanAct(); });  // the enemy may be frozen or stunned
}

// Spawns a strip that starts at the enemy and turns with its target.
WarningStrip& SkilledEnemy::SpawnWarningStrip(const AimParams& params) {
    Object& stripStart = params.Origin ? *params.Origin : Owner();
    auto& strip = *Pool::Spawn<WarningStrip>(*params.WarningStrip, World::GetScene());
    strip.PointAtTargetOf(*this, stripStart, params.StripWidth);
    return strip;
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

// Makes the enemy run forward for `params.Duration` seconds, or until an obstacle blocks the way. The time in which the
// enemy is frozen or stunned does not count.
Routine SkilledEnemy::RunForwardAndStrike(ChargeParams params, Direction direction, bool* hasHitObstacle) {
    if (puff) puff->Play();
    ScopedHold freezeBlock = params.IsUnstoppable ? BlockFreezeAndStun() : ScopedHold();
    ScopedHold trailHold = trail ? ShowTemporarily(*trail) : ScopedHold();
    const Strike strike = CreateStrike(params.DamageFactor);
    const Vec velocity = GetChargeVelocity(direction, params.Speed);
    std::vector<Collider*> struckTargets;
    float remainingTime = params.Duration;
    bool isBlocked = false;
    while (remainingTime > 0 && !isBlocked) {
        if (CanAct()) {
            remainingTime -= Time::Delta();
            Owner().Position += velocity * Time::Delta();
            StrikeNewTargets(strike, struckTargets);
            const std::vector<Collider*> obstacles = FindObstaclesAhead(direction);
            if (params.BreaksProps) BreakProps(obstacles, strike.Damage);
            isBlocked = !obstacles.empty();  // a prop also stops the enemy if it breaks
        }
        co_await NextStep();
    }
    if (hasHitObstacle) *hasHitObstacle = isBlocked;
}

// Ordinary enemies are equally fast in all directions. Bosses are up to 41 % faster in diagonal directions: `speed` is
// the greater of their horizontal and vertical speed.
Vec SkilledEnemy::GetChargeVelocity(Direction direction, float speed) const {
    return (IsBoss() ? GeometryExtension::MaxNormalized(direction) : Vec(direction)) * speed;
}

// Strikes the same kinds of targets as the damage by touch.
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
std::vector<Collider*> SkilledEnemy::FindObstaclesAhead(Direction direction) const {
    constexpr float lookAhead = .4f, radiusFactor = .8f;
    const Point center = Position() + direction * lookAhead;
    return Physics::FindColliders(Shape::MakeCircle(center, touch->Radius * radiusFactor), Obstacles);
}

void SkilledEnemy::BreakProps(const std::vector<Collider*>& obstacles, const DamageData& damage) {
    for (Collider* obstacle : obstacles) {
        if (!obstacle->IsActive()) continue;  // already broken
        if (auto* prop = obstacle->Owner().FindComponentInParents<IBreak>()) prop->OnBreak(damage);
    }
}
