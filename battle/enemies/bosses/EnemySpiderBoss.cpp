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
            {.First = t.EnemySpiderBoss_StartSkill1,
             .Cooldown = t.EnemySpiderBoss_CooldownSkill1,
             .Do = [this] { return Swing("Skill1", [this] { ThrowWebs(); }); }},
            {.First = t.EnemySpiderBoss_StartSkill2,
             .Cooldown = t.EnemySpiderBoss_CooldownSkill2,
             .Do = [this] { return Swing("Skill2", [this] { Hatch(); }); }},
            {.Second = t.EnemySpiderBoss_StartSkill3,
             .Cooldown = t.EnemySpiderBoss_CooldownSkill3,
             .Do = [this] { return Pounce(); }},
        };
    }
    bool HasOwnPace() const override { return false; }

    void AttackEvent() override {
        Boss::AttackEvent();
        const GameConfig& t = Tuning();
        auto& gob = *Pool::Spawn<BulletSpiderBoss>(*bulletBaseAttack, World::GetScene());
        gob.Owner().SetWorldPosition(shoot->WorldPosition());
        gob.Owner().Scale = Vec{1, 1} * scale;
        Arm(gob, t.EnemySpiderBoss_PerDmgBaseAttack);
        gob.Spit(Target(), t.EnemySpiderBoss_SpeedBulletBaseAttack);
    }

private:
    void ThrowWebs() {
        const GameConfig& t = Tuning();
        int webs = t.EnemySpiderBoss_AmountWebBulletSkill1;
        ActBeside(Fire(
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

    // Only her touch hurts where she lands. She opens the fight with a leap, and from the second on they come in pairs.
    Routine Pounce() {
        return Leap(
            {.Marker = alertPrb, .Blast = effSkill3, .Power = 0, .Above = Tuning().EnemySpiderBoss_DelaySkill3});
    }
};
COMPONENT(EnemySpiderBoss, Boss)
