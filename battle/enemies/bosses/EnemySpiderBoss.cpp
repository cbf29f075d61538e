#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/shots/BulletSpiderBoss.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// A boss that spits poison, throws webs, summons spider bombs, and leaps onto the hero.
class EnemySpiderBoss : public Boss {
public:
    const Template *bulletBaseAttack = nullptr, *webBulletSkill1 = nullptr;
    const Template *alertPrb = nullptr, *effSkill3 = nullptr;
    Object* shoot = nullptr;
    FIELDS(bulletBaseAttack, webBulletSkill1, alertPrb, effSkill3, shoot)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = config.EnemySpiderBoss_StartSkill1,
             .Cooldown = config.EnemySpiderBoss_CooldownSkill1,
             .Action = [this] { return PlayAttackAnimation("Skill1", [this] { ThrowWebs(); }); }},
            {.FirstDelay = config.EnemySpiderBoss_StartSkill2,
             .Cooldown = config.EnemySpiderBoss_CooldownSkill2,
             .Action = [this] { return PlayAttackAnimation("Skill2", [this] { SummonSpiderBombs(); }); }},
            {.SecondDelay = config.EnemySpiderBoss_StartSkill3,
             .Cooldown = config.EnemySpiderBoss_CooldownSkill3,
             .Action = [this] { return LeapOntoTarget(); }},
        };
    }
    bool ShouldRandomizeSpeed() const override { return false; }

    void AttackEvent() override {
        Boss::AttackEvent();
        const GameConfig& config = Tuning();
        auto& poisonShot = *Pool::Spawn<BulletSpiderBoss>(*bulletBaseAttack, World::GetScene());
        poisonShot.Owner().SetWorldPosition(shoot->WorldPosition());
        poisonShot.Owner().Scale = Vec{1, 1} * scale;
        InitStrike(poisonShot, config.EnemySpiderBoss_PerDmgBaseAttack);
        poisonShot.FlyAndSpawnPoison(GetTargetPosition(), config.EnemySpiderBoss_SpeedBulletBaseAttack);
    }

private:
    void ThrowWebs() {
        const GameConfig& config = Tuning();
        int webCount = config.EnemySpiderBoss_AmountWebBulletSkill1;
        RunParallelAction(FireVolleys(
            {.Bullet = webBulletSkill1,
             .Origin = shoot,
             .Target = GetTargetPosition(),
             .ShotsPerVolley = webCount,
             .AngleStep = 360 / float(webCount),
             .DamageFactor = 0,
             .Speed = config.EnemySpiderBoss_SpeedWebBulletSkill1,
             .Size = config.EnemySpiderBoss_ScaleWebBulletSkill1,
             .Slow = {
                 .Agent = ObjectTag::SlowWeb, .Percent = 1, .Duration = config.EnemySpiderBoss_DurationFreezeSkill1}}));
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
COMPONENT(EnemySpiderBoss, Boss)
