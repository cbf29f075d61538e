#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/CommanderBossSettings.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"

// A boss that fires in bursts, orders air raids and summons soldiers.
class EnemyCommanderBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.FanFirstDelay(),
             .Cooldown = settings.FanCooldown(),
             .Action = [this] { return FireFan(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = settings.AirRaidFirstDelay(),
             .Cooldown = settings.AirRaidCooldown(),
             .Action = [this] { return PerformAirRaid(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = settings.SummoningFirstDelay(),
             .Cooldown = settings.SummoningCooldown(),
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
        return {.Bullet = settings.Bullet(),
                .Origin = settings.Muzzle(),
                .Target = GetTargetPosition(),
                .ShotsPerVolley = 1,
                .Volleys = settings.BulletsPerBurst(),
                .Interval = settings.BulletInterval(),
                .DamageFactor = settings.BulletDamageFactor(),
                .Speed = settings.BulletSpeed(),
                .Size = settings.BulletSize() * scale};
    }

    Routine FireFan() {
        co_await PlayAnimation("Skill1").WaitForEvent("attack");
        FireParams fan = GetBurstParams();  // the same as the ordinary attack, but in several directions
        fan.ShotsPerVolley = settings.FanDirectionCount();
        fan.AngleStep = settings.FanAngleStep();
        co_await RunEvenAfterDeath(FireVolleys(fan));
    }

    Routine PerformAirRaid() {
        LoopAnimation("Skill2");
        SendPlane();
        for (int i = 0; i < settings.BombCount(); i++) {
            DropBombNearTarget();
            co_await Seconds(settings.BombInterval());
        }
    }

    // Makes a plane cross the screen while the bombs fall.
    void SendPlane() {
        constexpr float heightAboveCenter = 4;
        const float flightDuration = float(settings.BombCount()) * settings.BombInterval();
        Object& plane = Pool::Spawn(*settings.Plane(), World::GetScene());
        FlyAcrossScreen(plane, heightAboveCenter, flightDuration);
        Pool::ReleaseAfter(plane, flightDuration);
    }

    void DropBombNearTarget() {
        PlaceExplosive({.Prefab = settings.BombMarker(),
                        .Position = GetFreePositionAround(GetTargetPosition(), settings.BombDistanceRange()),
                        .DamageFactor = settings.BombDamageFactor(),
                        .FuseTime = settings.BombFuseTime(),
                        .Size = settings.BombBlastSize() * scale});
    }

    Routine SummonSoldiers() {
        for (int i = 0; i < settings.GroupCount(); i++) {
            if (i > 0) co_await Seconds(settings.GroupInterval());
            SummonGroup();
        }
    }

    void SummonGroup() {
        const int maxAlive = settings.MaxSummonedEnemies();
        const Vec distanceRange = settings.SoldierDistanceRange();
        SummonEnemies({captainId}, settings.CaptainsPerGroup(), distanceRange, maxAlive);
        SummonEnemies({soldierId}, settings.SoldiersPerGroup(), distanceRange, maxAlive);
    }

    CommanderBossSettings settings;
};
COMPONENT(EnemyCommanderBoss, Boss);
