#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A saucer whose light hunts the hero until the engine stalls. A ray sweeps all around it, and half dead it shoots in
// every direction.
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
            {.First = float(t.StartSkill1EnemyUFO),
             .Cooldown = t.CooldownSkill1EnemyUFO,
             .Do = [this] { return Hunt(); }},
            {.First = float(t.StartSkill2EnemyUFO),
             .Cooldown = t.CooldownSkill2EnemyUFO,
             .Do = [this] { return Sweep(); }},
            {.Cooldown = t.CooldownSkill3EnemyUFO,
             .Wanted = [this] { return Hp <= MaxHp * Tuning().LimitSkill3EnemyUFO; },
             .Do = [this] { return Radiate(); }},
        };
    }
    bool HasOwnPace() const override { return false; }
    bool MayTelePort() const override { return false; }

    Routine Attack() override {
        Point posTarget = Target();
        return Swing("Attack", [this, posTarget] { ActBeside(Fire(Shots(bullet, posTarget))); });
    }

private:
    Firing Shots(const Template* what, Point towards) const {
        return {.What = what, .From = shoot, .Towards = towards, .Speed = Tuning().SpeedBulletEnemyUFO, .Size = scale};
    }

    Routine Hunt() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Warning");
        sa->Play("Skill1", true);
        Hold pace = SpeedMove.Boost(t.MoveSpeedSkill1EnemyUFO - SpeedMove.Base);
        co_await Surround({.Where = ray,
                           .Every = t.DelaySkill1EnemyUFO,
                           .Power = t.PerDmgSkill1EnemyUFO,
                           .Lasts = t.ExitSkill1EnemyUFO,
                           .Follows = t.RangeSkill1EnemyUFO});
        co_await Daze(t.RecoverySkill1EnemyUFO, "Trouble");
    }

    Routine Sweep() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Warning");
        sa->Play("Skill2", true);
        co_await Unleash(Turn({.What = xray,
                               .From = posXray,
                               .Past = t.AlphaXraySkill2EnemyUFO,
                               .Speed = t.SpeedXraySkill2EnemyUFO,
                               .Power = t.PerDmgSkill2EnemyUFO,
                               .Lasts = t.ExitXraySkill2EnemyUFO}));
    }

    Routine Radiate() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.MaxCountSkill3EnemyUFO; i++)
            co_await Swing("Skill3", [this, &t] {
                Firing ring = Shots(bulletSkill3, Target());
                ring.Beside = t.NumberBulletSkill3EnemyUFO;
                ring.Apart = 360 / float(ring.Beside);
                ActBeside(Fire(ring));
            });
    }
};
COMPONENT(EnemyUFOBoss, Boss)
