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
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = float(t.StartSkill1EnemyUFO),
             .Cooldown = t.CooldownSkill1EnemyUFO,
             .Action = [this] { return ChaseWithLight(); }},
            {.FirstDelay = float(t.StartSkill2EnemyUFO),
             .Cooldown = t.CooldownSkill2EnemyUFO,
             .Action = [this] { return FireRotatingRay(); }},
            {.Cooldown = t.CooldownSkill3EnemyUFO,
             .Condition = [this] { return Hp <= MaxHp * Tuning().LimitSkill3EnemyUFO; },
             .Action = [this] { return FireRings(); }},
        };
    }
    bool HasRandomSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

    Routine Attack() override {
        Point target = GetTargetPosition();
        return PlayAttack("Attack", [this, target] { RunParallelAction(Fire(GetFireParams(bullet, target))); });
    }

private:
    FireParams GetFireParams(const Template* bulletTemplate, Point target) const {
        return {.Bullet = bulletTemplate,
                .Origin = shoot,
                .Target = target,
                .Speed = Tuning().SpeedBulletEnemyUFO,
                .Size = scale};
    }

    Routine ChaseWithLight() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Warning");
        sa->Play("Skill1", true);
        Hold speedBoost = SpeedMove.Boost(t.MoveSpeedSkill1EnemyUFO - SpeedMove.Base);
        co_await RunAura({.Area = ray,
                          .Interval = t.DelaySkill1EnemyUFO,
                          .DamageFactor = t.PerDmgSkill1EnemyUFO,
                          .Duration = t.ExitSkill1EnemyUFO,
                          .FollowDistance = t.RangeSkill1EnemyUFO});
        co_await StandDazed(t.RecoverySkill1EnemyUFO, "Trouble");
    }

    Routine FireRotatingRay() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Warning");
        sa->Play("Skill2", true);
        co_await RunBeyondDeath(RotateBeams({.Beam = xray,
                                             .Origin = posXray,
                                             .AngleOffset = t.AlphaXraySkill2EnemyUFO,
                                             .Speed = t.SpeedXraySkill2EnemyUFO,
                                             .DamageFactor = t.PerDmgSkill2EnemyUFO,
                                             .Duration = t.ExitXraySkill2EnemyUFO}));
    }

    Routine FireRings() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.MaxCountSkill3EnemyUFO; i++)
            co_await PlayAttack("Skill3", [this, &t] {
                FireParams ring = GetFireParams(bulletSkill3, GetTargetPosition());
                ring.ShotsPerVolley = t.NumberBulletSkill3EnemyUFO;
                ring.AngleStep = 360 / float(ring.ShotsPerVolley);
                RunParallelAction(Fire(ring));
            });
    }
};
COMPONENT(EnemyUFOBoss, Boss)
