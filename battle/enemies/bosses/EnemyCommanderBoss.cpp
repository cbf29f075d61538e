#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Places.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// Fires in bursts, has the ground bombed from the air, and calls his men.
class EnemyCommanderBoss : public Boss {
public:
    const Template *skill1_BulletPrefab = nullptr, *skill2_airPlanePrefab = nullptr, *skill2_AlertPrefab = nullptr;
    Object* shootPos = nullptr;
    FIELDS(skill1_BulletPrefab, skill2_airPlanePrefab, skill2_AlertPrefab, shootPos)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.First = t.EnemyCommanderBoss_Skill1_StartSkill,
             .Cooldown = t.EnemyCommanderBoss_Skill1_CooldownSkill,
             .Do = [this] { return Spray(); },
             .RestsAfter = true},
            {.First = t.EnemyCommanderBoss_Skill2_StartSkill,
             .Cooldown = t.EnemyCommanderBoss_Skill2_CooldownSkill,
             .Do = [this] { return Raid(); },
             .RestsAfter = true},
            {.First = t.EnemyCommanderBoss_Skill3_StartSkill,
             .Cooldown = t.EnemyCommanderBoss_Skill3_CooldownSkill,
             .Do = [this] { return Swing("Skill3", [this] { ActBeside(CallMen()); }); },
             .RestsAfter = true},
        };
    }
    void OnAnnounced() override {}  // his first skills have drawn nearer meanwhile

    void AttackEvent() override {
        Boss::AttackEvent();
        ActBeside(Fire(Burst()));
    }

private:
    static constexpr int captain = 49, soldier = 50;

    Firing Burst() const {
        const GameConfig& t = Tuning();
        return {.What = skill1_BulletPrefab,
                .From = shootPos,
                .Towards = Target(),
                .Times = t.EnemyCommanderBoss_Base_AmountBulletPerRay,
                .Every = t.EnemyCommanderBoss_Base_TimeBtwBulletPerRay,
                .Power = t.EnemyCommanderBoss_Base_DmgBulletPerRay,
                .Speed = t.EnemyCommanderBoss_Base_SpeedBulletPerRay,
                .Size = t.EnemyCommanderBoss_Base_SizeBulletMul * scale};
    }

    Routine Spray() {
        co_await sa->Play("Skill1").WaitForEvent("attack");
        Firing fan = Burst();
        fan.Beside = Tuning().EnemyCommanderBoss_Skill1_NumberRay;
        fan.Apart = Tuning().EnemyCommanderBoss_Skill1_AngleBtwRay;
        co_await Unleash(Fire(fan));
    }

    Routine Raid() {
        const GameConfig& t = Tuning();
        sa->Play("Skill2", true);
        float seconds = float(t.EnemyCommanderBoss_Skill2_NumberBomb) * t.EnemyCommanderBoss_Skill2_TimeBtwBomb;
        Object& plane = Pool::Spawn(*skill2_airPlanePrefab, World::GetScene());
        CrossView(plane, 4, seconds);
        Pool::Release(plane, seconds);
        for (int i = 0; i < t.EnemyCommanderBoss_Skill2_NumberBomb; i++) {
            Lay({.What = skill2_AlertPrefab,
                 .Where = FreePlaceAround(Target(), t.EnemyCommanderBoss_Skill2_RadiusBombFromPlayer),
                 .Power = t.EnemyCommanderBoss_Skill2_DmgPerBomb,
                 .Fuse = t.EnemyCommanderBoss_Skill2_TimeAlertBomb,
                 .Size = t.EnemyCommanderBoss_Skill2_SizeBombExplode * scale});
            co_await Seconds(t.EnemyCommanderBoss_Skill2_TimeBtwBomb);
        }
    }

    Routine CallMen() {
        const GameConfig& t = Tuning();
        int most = t.EnemyCommanderBoss_Skill3_MaxSpawnEnemies + 1;  // the one who makes it too many still comes
        for (int i = 0; i < t.EnemyCommanderBoss_Skill3_AmountOfCallEmercy; i++) {
            if (i > 0) co_await Seconds(t.EnemyCommanderBoss_Skill3_TimeBtwCallEmercy);
            Vec near = t.EnemyCommanderBoss_Skill3_RadiusRandomSpawn;
            Call({captain}, t.EnemyCommanderBoss_Skill3_AmountEnemyCaptainSpawn, near, most);
            Call({soldier}, t.EnemyCommanderBoss_Skill3_AmountEnemySoldierSpawn, near, most);
        }
    }
};
COMPONENT(EnemyCommanderBoss, Boss)
