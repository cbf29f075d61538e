#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Flight.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// Whom it hits is caught in it, and cannot walk for a while.
class BulletSpiderWeb : public BulletEnemy {
public:
    const Template* webVisual = nullptr;  // seen over whom it has caught
    FIELDS(webVisual)

    void HitEnter2D(Collider& who) override {
        Object& web = Pool::Spawn(*webVisual, World::Scene());
        GoWith(web, who.Owner());
        Pool::GiveBack(web, Slow.Duration);
        BulletEnemy::HitEnter2D(who);
    }
};
COMPONENT(BulletSpiderWeb, BulletEnemy)

// Spits poison, catches the hero in her webs, has a brood of living bombs, and leaps onto him.
class EnemySpiderBoss : public Boss {
public:
    const Template *bulletBaseAttack = nullptr, *posionSpiderBoss = nullptr, *webBulletSkill1 = nullptr;
    const Template *alertPrb = nullptr, *effSkill3 = nullptr;
    Object* shoot = nullptr;
    FIELDS(bulletBaseAttack, posionSpiderBoss, webBulletSkill1, alertPrb, effSkill3, shoot)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.First = t.EnemySpiderBoss_StartSkill1,
             .Cooldown = t.EnemySpiderBoss_CooldownSkill1,
             .Do = [this] { return Swing("Skill1", [this] { ThrowWebs(); }); }},
            {.First = t.EnemySpiderBoss_StartSkill2,
             .Cooldown = t.EnemySpiderBoss_CooldownSkill2,
             .Do = [this] { return Swing("Skill2", [this] { Hatch(); }); }},
            {.Cooldown = t.EnemySpiderBoss_CooldownSkill3, .Do = [this] { return Pounce(); }},
        };
    }

    // The poison is in the puddle that the shot leaves.
    void AttackEvent() override {
        const GameConfig& t = Tuning();
        Point there = Target();
        Shoot(bulletBaseAttack, shoot->WorldPosition(), 0, 0, 0)
            ->FlyTo(there, t.EnemySpiderBoss_SpeedBulletBaseAttack, [this, there, &t] {
                Blast(posionSpiderBoss, there, t.EnemySpiderBoss_PerDmgBaseAttack, 1,
                      t.EnemySpiderBoss_TimeToDestroyPoison);
            });
    }

private:
    void ThrowWebs() {
        const GameConfig& t = Tuning();
        int webs = t.EnemySpiderBoss_AmountWebBulletSkill1;
        Run(Fire(
            {.What = webBulletSkill1,
             .From = shoot,
             .Towards = Target(),
             .Beside = webs,
             .Apart = 360 / float(webs),
             .Power = 0,
             .Speed = t.EnemySpiderBoss_SpeedWebBulletSkill1,
             .Size = t.EnemySpiderBoss_ScaleWebBulletSkill1,
             .Slow = {.Agent = ObjectTag::SlowWeb, .Percent = 1, .Duration = t.EnemySpiderBoss_DurationFreezeSkill1}}));
    }

    void Hatch() {
        const GameConfig& t = Tuning();
        Call(t.EnemySpiderBoss_IdEnemySpawnSkillEnemy, t.EnemySpiderBoss_Skill2AmountSpawnSpiderBombEnemy,
             t.EnemySpiderBoss_RadiusSpawnSkill2Enemy);
    }

    // Only her touch hurts where she lands.
    Routine Pounce() {
        return Leap(
            {.Marker = alertPrb, .Blast = effSkill3, .Power = 0, .Above = Tuning().EnemySpiderBoss_DelaySkill3});
    }
};
COMPONENT(EnemySpiderBoss, Boss)
