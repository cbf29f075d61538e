#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that chases the hero with a beam of light until its engine fails, and rotates a ray around itself. At low
// health, it fires in all directions.
class EnemyUFOBoss : public Boss {
public:
    const Template *bullet = nullptr, *xray = nullptr, *bulletSkill3 = nullptr;
    Object *shoot = nullptr, *posXray = nullptr;
    Overlap* ray = nullptr;  // the light on the ground
    FIELDS(bullet, xray, bulletSkill3, shoot, posXray, ray)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = float(config.StartSkill1EnemyUFO),
             .Cooldown = config.CooldownSkill1EnemyUFO,
             .Action = [this] { return ChaseWithLight(); }},
            {.FirstDelay = float(config.StartSkill2EnemyUFO),
             .Cooldown = config.CooldownSkill2EnemyUFO,
             .Action = [this] { return FireRotatingRay(); }},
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

    Routine ChaseWithLight() {
        co_await PlayAnimation("Warning");
        LoopAnimation("Skill1");
        co_await FollowTargetWithLight();
        co_await PlayDazedAnimation(Tuning().RecoverySkill1EnemyUFO, "Trouble");
    }

    Routine FollowTargetWithLight() {
        const GameConfig& config = Tuning();
        Overlap* lightOnGround = ray;
        const float chasingSpeed = config.MoveSpeedSkill1EnemyUFO;
        const float normalSpeed = SpeedMove.Base;
        Hold speedBoost = SpeedMove.AddTemporarily(chasingSpeed - normalSpeed);
        co_await FollowTargetWithAura({.Area = lightOnGround,
                                       .Interval = config.DelaySkill1EnemyUFO,
                                       .DamageFactor = config.PerDmgSkill1EnemyUFO,
                                       .Duration = config.ExitSkill1EnemyUFO,
                                       .StopDistance = config.RangeSkill1EnemyUFO});
    }

    Routine FireRotatingRay() {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Warning");
        LoopAnimation("Skill2");
        co_await RunEvenAfterDeath(RotateBeams({.Beam = xray,
                                                .Origin = posXray,
                                                .ClockwiseOffset = config.AlphaXraySkill2EnemyUFO,
                                                .Speed = config.SpeedXraySkill2EnemyUFO,
                                                .DamageFactor = config.PerDmgSkill2EnemyUFO,
                                                .Duration = config.ExitXraySkill2EnemyUFO}));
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
