#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/UFOBossSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"

// A boss that chases the hero with a ray of light until its engine fails, and rotates a beam around itself. At low
// health, it fires in all directions.
class EnemyUFOBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.ChaseFirstDelay(),
             .Cooldown = settings.ChaseCooldown(),
             .Action = [this] { return ChaseWithRay(); }},
            {.FirstUseDelay = settings.BeamFirstDelay(),
             .Cooldown = settings.BeamCooldown(),
             .Action = [this] { return FireRotatingBeam(); }},
            {.Cooldown = settings.RingsCooldown(),
             .Condition = [this] { return IsHealthLow(); },
             .Action = [this] { return FireRings(); }},
        };
    }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

    Routine Attack() override {
        const Point initialTargetPosition = GetTargetPosition();
        return PlayAttackAnimation("Attack", [this, initialTargetPosition] { ShootAt(initialTargetPosition); });
    }

private:
    bool IsHealthLow() const { return Hp <= MaxHp * settings.RingsHealthLimit(); }

    void ShootAt(Point position) { RunParallelAction(FireVolleys(GetFireParams(settings.Bullet(), position))); }

    FireParams GetFireParams(const Template* bulletTemplate, Point target) const {
        return {.Bullet = bulletTemplate,
                .Origin = settings.Muzzle(),
                .Target = target,
                .Speed = settings.BulletSpeed(),
                .Size = scale};
    }

    Routine ChaseWithRay() {
        co_await PlayAnimation("Warning");
        LoopAnimation("Skill1");
        co_await FollowTargetWithRay();
        co_await PlayDazedAnimation(settings.RecoveryDuration(), "Trouble");
    }

    Routine FollowTargetWithRay() {
        ScopedHold speedBoost = SpeedMove.AddTemporarily(settings.ChaseSpeed() - SpeedMove.Base);
        co_await FollowTargetWithDamageArea({.Area = settings.RayBelow(),
                                             .Interval = settings.RayStrikeInterval(),
                                             .DamageFactor = settings.RayDamageFactor(),
                                             .Duration = settings.ChaseDuration(),
                                             .StopDistance = settings.ChaseStopDistance()});
    }

    Routine FireRotatingBeam() {
        co_await PlayAnimation("Warning");
        LoopAnimation("Skill2");
        co_await RunEvenAfterDeath(RunRotatingAttack(GetBeamParams()));
    }

    RotatingAttackParams GetBeamParams() const {
        return {.Attack = settings.RotatingBeam(),
                .Center = settings.BeamCenter(),
                .DegreesPastTarget = settings.BeamDegreesPastTarget(),
                .Speed = settings.BeamRotationSpeed(),
                .DamageFactor = settings.BeamDamageFactor(),
                .Duration = settings.BeamDuration()};
    }

    Routine FireRings() {
        for (int i = 0; i < settings.RingCount(); i++) co_await PlayAttackAnimation("Skill3", [this] { FireRing(); });
    }

    void FireRing() {
        FireParams ring = GetFireParams(settings.RingBullet(), GetTargetPosition());
        ring.ShotsPerVolley = settings.BulletsPerRing();
        ring.AngleStep = 360 / float(ring.ShotsPerVolley);
        RunParallelAction(FireVolleys(ring));
    }

    UFOBossSettings settings;
};
COMPONENT(EnemyUFOBoss, Boss);
