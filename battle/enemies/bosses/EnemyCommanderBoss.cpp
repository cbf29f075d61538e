#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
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
            {.FirstDelay = t.EnemyCommanderBoss_Skill1_StartSkill,
             .Cooldown = t.EnemyCommanderBoss_Skill1_CooldownSkill,
             .Action = [this] { return Spray(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyCommanderBoss_Skill2_StartSkill,
             .Cooldown = t.EnemyCommanderBoss_Skill2_CooldownSkill,
             .Action = [this] { return Raid(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyCommanderBoss_Skill3_StartSkill,
             .Cooldown = t.EnemyCommanderBoss_Skill3_CooldownSkill,
             .Action = [this] { return PlayAttack("Skill3", [this] { RunParallelAction(CallMen()); }); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnAnnouncementEnded() override {}  // his first skills have drawn nearer meanwhile

    void AttackEvent() override {
        Boss::AttackEvent();
        RunParallelAction(Fire(Burst()));
    }

private:
    static constexpr int captain = 49, soldier = 50;

    FireParams Burst() const {
        const GameConfig& t = Tuning();
        return {.Bullet = skill1_BulletPrefab,
                .Origin = shootPos,
                .Target = GetTargetPosition(),
                .Volleys = t.EnemyCommanderBoss_Base_AmountBulletPerRay,
                .Interval = t.EnemyCommanderBoss_Base_TimeBtwBulletPerRay,
                .DamageFactor = t.EnemyCommanderBoss_Base_DmgBulletPerRay,
                .Speed = t.EnemyCommanderBoss_Base_SpeedBulletPerRay,
                .Size = t.EnemyCommanderBoss_Base_SizeBulletMul * scale};
    }

    Routine Spray() {
        co_await sa->Play("Skill1").WaitForEvent("attack");
        FireParams fan = Burst();
        fan.ShotsPerVolley = Tuning().EnemyCommanderBoss_Skill1_NumberRay;
        fan.AngleStep = Tuning().EnemyCommanderBoss_Skill1_AngleBtwRay;
        co_await RunBeyondDeath(Fire(fan));
    }

    Routine Raid() {
        const GameConfig& t = Tuning();
        sa->Play("Skill2", true);
        float seconds = float(t.EnemyCommanderBoss_Skill2_NumberBomb) * t.EnemyCommanderBoss_Skill2_TimeBtwBomb;
        Object& plane = Pool::Spawn(*skill2_airPlanePrefab, World::GetScene());
        FlyAcrossView(plane, 4, seconds);
        Pool::Release(plane, seconds);
        for (int i = 0; i < t.EnemyCommanderBoss_Skill2_NumberBomb; i++) {
            PlaceBomb({.Bomb = skill2_AlertPrefab,
                       .Position =
                           GetFreePositionAround(GetTargetPosition(), t.EnemyCommanderBoss_Skill2_RadiusBombFromPlayer),
                       .DamageFactor = t.EnemyCommanderBoss_Skill2_DmgPerBomb,
                       .FuseTime = t.EnemyCommanderBoss_Skill2_TimeAlertBomb,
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
            SummonEnemies({captain}, t.EnemyCommanderBoss_Skill3_AmountEnemyCaptainSpawn, near, most);
            SummonEnemies({soldier}, t.EnemyCommanderBoss_Skill3_AmountEnemySoldierSpawn, near, most);
        }
    }
};
COMPONENT(EnemyCommanderBoss, Boss)
