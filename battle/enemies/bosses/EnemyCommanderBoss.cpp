#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// A boss that fires in bursts, orders air raids and summons soldiers.
class EnemyCommanderBoss : public Boss {
public:
    const Template *skill1_BulletPrefab = nullptr, *skill2_airPlanePrefab = nullptr, *skill2_AlertPrefab = nullptr;
    Object* shootPos = nullptr;
    FIELDS(skill1_BulletPrefab, skill2_airPlanePrefab, skill2_AlertPrefab, shootPos)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = config.EnemyCommanderBoss_Skill1_StartSkill,
             .Cooldown = config.EnemyCommanderBoss_Skill1_CooldownSkill,
             .Action = [this] { return FireFan(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyCommanderBoss_Skill2_StartSkill,
             .Cooldown = config.EnemyCommanderBoss_Skill2_CooldownSkill,
             .Action = [this] { return StartAirRaid(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyCommanderBoss_Skill3_StartSkill,
             .Cooldown = config.EnemyCommanderBoss_Skill3_CooldownSkill,
             .Animation = "Skill3",
             .OnStrike = [this] { RunParallelAction(SummonSoldiers()); },
             .CooldownStartsAfterSkill = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement

    void AttackEvent() override {
        Boss::AttackEvent();
        RunParallelAction(FireVolleys(GetBurstParams()));
    }

private:
    static constexpr int captainId = 49, soldierId = 50;

    // Returns the parameters of a burst of single bullets, one after the other, at the target.
    FireParams GetBurstParams() const {
        const GameConfig& config = Tuning();
        return {.Bullet = skill1_BulletPrefab,
                .Origin = shootPos,
                .Target = GetTargetPosition(),
                .ShotsPerVolley = 1,
                .Volleys = config.EnemyCommanderBoss_Base_AmountBulletPerRay,
                .Interval = config.EnemyCommanderBoss_Base_TimeBtwBulletPerRay,
                .DamageFactor = config.EnemyCommanderBoss_Base_DmgBulletPerRay,
                .Speed = config.EnemyCommanderBoss_Base_SpeedBulletPerRay,
                .Size = config.EnemyCommanderBoss_Base_SizeBulletMul * scale};
    }

    Routine FireFan() {
        co_await PlayAnimation("Skill1").WaitForEvent("attack");
        FireParams fan = GetBurstParams();  // the same as the ordinary attack, but in several directions
        fan.ShotsPerVolley = Tuning().EnemyCommanderBoss_Skill1_NumberRay;
        fan.AngleStep = Tuning().EnemyCommanderBoss_Skill1_AngleBtwRay;
        co_await RunEvenAfterDeath(FireVolleys(fan));
    }

    Routine StartAirRaid() {
        const GameConfig& config = Tuning();
        LoopAnimation("Skill2");
        SendPlane();
        for (int i = 0; i < config.EnemyCommanderBoss_Skill2_NumberBomb; i++) {
            DropBombNearTarget();
            co_await Seconds(config.EnemyCommanderBoss_Skill2_TimeBtwBomb);
        }
    }

    // Makes a plane cross the screen while the bombs fall.
    void SendPlane() {
        constexpr float heightAboveCenter = 4;
        const float bombCount = float(Tuning().EnemyCommanderBoss_Skill2_NumberBomb);
        const float flightDuration = bombCount * Tuning().EnemyCommanderBoss_Skill2_TimeBtwBomb;
        Object& plane = Pool::Spawn(*skill2_airPlanePrefab, World::GetScene());
        FlyAcrossScreen(plane, heightAboveCenter, flightDuration);
        Pool::ReleaseAfter(plane, flightDuration);
    }

    void DropBombNearTarget() {
        const GameConfig& config = Tuning();
        PlaceExplosive({.Prefab = skill2_AlertPrefab,
                        .Position = GetFreePositionAround(GetTargetPosition(),
                                                          config.EnemyCommanderBoss_Skill2_RadiusBombFromPlayer),
                        .DamageFactor = config.EnemyCommanderBoss_Skill2_DmgPerBomb,
                        .FuseTime = config.EnemyCommanderBoss_Skill2_TimeAlertBomb,
                        .Size = config.EnemyCommanderBoss_Skill2_SizeBombExplode * scale});
    }

    Routine SummonSoldiers() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.EnemyCommanderBoss_Skill3_AmountOfCallEmercy; i++) {
            if (i > 0) co_await Seconds(config.EnemyCommanderBoss_Skill3_TimeBtwCallEmercy);
            SummonGroup();
        }
    }

    void SummonGroup() {
        const GameConfig& config = Tuning();
        // The boss summons soldiers until more of them are alive than the setting says.
        const int maxAlive = config.EnemyCommanderBoss_Skill3_MaxSpawnEnemies + 1;
        const Vec distanceRange = config.EnemyCommanderBoss_Skill3_RadiusRandomSpawn;
        SummonEnemies({captainId}, config.EnemyCommanderBoss_Skill3_AmountEnemyCaptainSpawn, distanceRange, maxAlive);
        SummonEnemies({soldierId}, config.EnemyCommanderBoss_Skill3_AmountEnemySoldierSpawn, distanceRange, maxAlive);
    }
};
COMPONENT(EnemyCommanderBoss, Boss);
