#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/shots/BulletSpiderBoss.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// A boss that spits poison, throws webs, summons spider bombs, and leaps onto the hero.
class EnemySpiderBoss : public Boss {
public:
    const Template *bulletBaseAttack = nullptr, *webBulletSkill1 = nullptr;
    const Template *alertPrb = nullptr, *effSkill3 = nullptr;  // marker and blast of a landing
    Object* shoot = nullptr;                                   // the mouth
    FIELDS(bulletBaseAttack, webBulletSkill1, alertPrb, effSkill3, shoot)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = config.EnemySpiderBoss_StartSkill1,
             .Cooldown = config.EnemySpiderBoss_CooldownSkill1,
             .Animation = "Skill1",
             .OnStrike = [this] { ThrowRingOfWebs(); }},
            {.FirstUseDelay = config.EnemySpiderBoss_StartSkill2,
             .Cooldown = config.EnemySpiderBoss_CooldownSkill2,
             .Animation = "Skill2",
             .OnStrike = [this] { SummonSpiderBombs(); }},
            {.FirstUseDelay = 0,  // leaps as soon as it appears, and again after `SecondUseDelay`
             .SecondUseDelay = config.EnemySpiderBoss_StartSkill3,
             .Cooldown = config.EnemySpiderBoss_CooldownSkill3,
             .Action = [this] { return LeapOntoTarget(); }},
        };
    }
    bool ShouldRandomizeSpeed() const override { return false; }

    void AttackEvent() override {
        Boss::AttackEvent();
        SpitPoison();
    }

private:
    void SpitPoison() {
        auto& poisonShot = *Pool::Spawn<BulletSpiderBoss>(*bulletBaseAttack, World::GetScene());
        poisonShot.Owner().SetWorldPosition(shoot->WorldPosition());
        poisonShot.Owner().Scale = Vec{1, 1} * scale;
        InitStrike(poisonShot, Tuning().EnemySpiderBoss_PerDmgBaseAttack);
        poisonShot.FlyAndSpawnPoison(GetTargetPosition(), Tuning().EnemySpiderBoss_SpeedBulletBaseAttack);
    }

    void ThrowRingOfWebs() {
        const GameConfig& config = Tuning();
        const int webCount = config.EnemySpiderBoss_AmountWebBulletSkill1;
        const SlowData immobilization{.Agent = ObjectTag::SlowWeb,
                                      .Percent = 1,  // the target loses all of its speed
                                      .Duration = config.EnemySpiderBoss_DurationFreezeSkill1};
        RunParallelAction(FireVolleys({.Bullet = webBulletSkill1,
                                       .Origin = shoot,
                                       .Target = GetTargetPosition(),
                                       .ShotsPerVolley = webCount,
                                       .AngleStep = 360 / float(webCount),
                                       .DamageFactor = 0,  // webs only immobilize their targets
                                       .Speed = config.EnemySpiderBoss_SpeedWebBulletSkill1,
                                       .Size = config.EnemySpiderBoss_ScaleWebBulletSkill1,
                                       .Slow = immobilization}));
    }

    void SummonSpiderBombs() {
        const GameConfig& config = Tuning();
        SummonEnemies(config.EnemySpiderBoss_IdEnemySpawnSkillEnemy,
                      config.EnemySpiderBoss_Skill2AmountSpawnSpiderBombEnemy,
                      config.EnemySpiderBoss_RadiusSpawnSkill2Enemy);
    }

    // Leaps onto the target. The landing causes no damage, but touching the boss does.
    Routine LeapOntoTarget() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill3,
                     .DamageFactor = 0,
                     .AirTime = Tuning().EnemySpiderBoss_DelaySkill3});
    }
};
COMPONENT(EnemySpiderBoss, Boss);
