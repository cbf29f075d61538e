#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that chases the hero with a ray of light until its engine fails, and rotates a beam around itself. At low
// health, it fires in all directions.
class EnemyUFOBoss : public Boss {
public:
    // A normal bullet, the rotating beams, and a bullet of the ring.
    const Template *bullet = nullptr, *xray = nullptr, *bulletSkill3 = nullptr;
    Object *shoot = nullptr, *posXray = nullptr;
    Overlap* ray = nullptr;  // damages everything below the boss
    FIELDS(bullet, xray, bulletSkill3, shoot, posXray, ray)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = float(config.StartSkill1EnemyUFO),
             .Cooldown = config.CooldownSkill1EnemyUFO,
             .Action = [this] { return ChaseWithRay(); }},
            {.FirstUseDelay = float(config.StartSkill2EnemyUFO),
             .Cooldown = config.CooldownSkill2EnemyUFO,
             .Action = [this] { return FireRotatingBeam(); }},
            {.Cooldown = config.CooldownSkill3EnemyUFO,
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
    bool IsHealthLow() const { return Hp <= MaxHp * Tuning().LimitSkill3EnemyUFO; }

    void ShootAt(Point position) { RunParallelAction(FireVolleys(GetFireParams(bullet, position))); }

    FireParams GetFireParams(const Template* bulletTemplate, Point target) const {
        return {.Bullet = bulletTemplate,
                .Origin = shoot,
                .Target = target,
                .Speed = Tuning().SpeedBulletEnemyUFO,
                .Size = scale};
    }

    Routine ChaseWithRay() {
        co_await PlayAnimation("Warning");
        LoopAnimation("Skill1");
        co_await FollowTargetWithRay();
        co_await PlayDazedAnimation(Tuning().RecoverySkill1EnemyUFO, "Trouble");
    }

    Routine FollowTargetWithRay() {
        const GameConfig& config = Tuning();
        const float chaseSpeed = config.MoveSpeedSkill1EnemyUFO;
        const float chaseDuration = config.ExitSkill1EnemyUFO;
        const float strikeInterval = config.DelaySkill1EnemyUFO;
        ScopedHold speedBoost = SpeedMove.AddTemporarily(chaseSpeed - SpeedMove.Base);
        co_await FollowTargetWithDamageArea({.Area = ray,
                                             .Interval = strikeInterval,
                                             .DamageFactor = config.PerDmgSkill1EnemyUFO,
                                             .Duration = chaseDuration,
                                             .StopDistance = config.RangeSkill1EnemyUFO});
    }

    Routine FireRotatingBeam() {
        co_await PlayAnimation("Warning");
        LoopAnimation("Skill2");
        co_await RunEvenAfterDeath(RunRotatingAttack(GetBeamParams()));
    }

    RotatingAttackParams GetBeamParams() const {
        const GameConfig& config = Tuning();
        return {.Attack = xray,
                .Center = posXray,
                .DegreesPastTarget = config.AlphaXraySkill2EnemyUFO,
                .Speed = config.SpeedXraySkill2EnemyUFO,
                .DamageFactor = config.PerDmgSkill2EnemyUFO,
                .Duration = config.ExitXraySkill2EnemyUFO};
    }

    Routine FireRings() {
        for (int i = 0; i < Tuning().MaxCountSkill3EnemyUFO; i++)
            co_await PlayAttackAnimation("Skill3", [this] { FireRing(); });
    }

    void FireRing() {
        FireParams ring = GetFireParams(bulletSkill3, GetTargetPosition());
        ring.ShotsPerVolley = Tuning().NumberBulletSkill3EnemyUFO;
        ring.AngleStep = 360 / float(ring.ShotsPerVolley);
        RunParallelAction(FireVolleys(ring));
    }
};
COMPONENT(EnemyUFOBoss, Boss);
