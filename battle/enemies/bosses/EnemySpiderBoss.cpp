#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/shots/BulletSpiderBoss.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// Spits poison, catches the hero in her webs, has a brood of living bombs, and leaps onto him.
class EnemySpiderBoss : public Boss {
public:
    const Template *bulletBaseAttack = nullptr, *webBulletSkill1 = nullptr;
    const Template *alertPrb = nullptr, *effSkill3 = nullptr;
    Object* shoot = nullptr;
    FIELDS(bulletBaseAttack, webBulletSkill1, alertPrb, effSkill3, shoot)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = t.EnemySpiderBoss_StartSkill1,
             .Cooldown = t.EnemySpiderBoss_CooldownSkill1,
             .Action = [this] { return PlayAttack("Skill1", [this] { ThrowWebs(); }); }},
            {.FirstDelay = t.EnemySpiderBoss_StartSkill2,
             .Cooldown = t.EnemySpiderBoss_CooldownSkill2,
             .Action = [this] { return PlayAttack("Skill2", [this] { Hatch(); }); }},
            {.SecondDelay = t.EnemySpiderBoss_StartSkill3,
             .Cooldown = t.EnemySpiderBoss_CooldownSkill3,
             .Action = [this] { return Pounce(); }},
        };
    }
    bool HasRandomSpeed() const override { return false; }

    void AttackEvent() override {
        Boss::AttackEvent();
        const GameConfig& t = Tuning();
        auto& gob = *Pool::Spawn<BulletSpiderBoss>(*bulletBaseAttack, World::GetScene());
        gob.Owner().SetWorldPosition(shoot->WorldPosition());
        gob.Owner().Scale = Vec{1, 1} * scale;
        InitStrike(gob, t.EnemySpiderBoss_PerDmgBaseAttack);
        gob.FlyAndPoison(GetTargetPosition(), t.EnemySpiderBoss_SpeedBulletBaseAttack);
    }

private:
    void ThrowWebs() {
        const GameConfig& t = Tuning();
        int webs = t.EnemySpiderBoss_AmountWebBulletSkill1;
        RunParallelAction(Fire(
            {.Bullet = webBulletSkill1,
             .Origin = shoot,
             .Target = GetTargetPosition(),
             .ShotsPerVolley = webs,
             .AngleStep = 360 / float(webs),
             .DamageFactor = 0,
             .Speed = t.EnemySpiderBoss_SpeedWebBulletSkill1,
             .Size = t.EnemySpiderBoss_ScaleWebBulletSkill1,
             .Slow = {.Agent = ObjectTag::SlowWeb, .Percent = 1, .Duration = t.EnemySpiderBoss_DurationFreezeSkill1}}));
    }

    void Hatch() {
        const GameConfig& t = Tuning();
        SummonEnemies(t.EnemySpiderBoss_IdEnemySpawnSkillEnemy, t.EnemySpiderBoss_Skill2AmountSpawnSpiderBombEnemy,
                      t.EnemySpiderBoss_RadiusSpawnSkill2Enemy);
    }

    // Only her touch hurts where she lands. She opens the fight with a leap, and from the second on they come in pairs.
    Routine Pounce() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill3,
                     .DamageFactor = 0,
                     .AirTime = Tuning().EnemySpiderBoss_DelaySkill3});
    }
};
COMPONENT(EnemySpiderBoss, Boss)
