#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/kinds/passing/FlockOfBats.h"
#include "battle/fight/RandomPositions.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// A boss that throws blood, releases flocks of bats, and charges three times in a row. It also throws drops of blood
// that grow on the ground and then explode.
class EnemyDraculaBoss : public Boss {
public:
    const Template *bloodBulletPrefab = nullptr, *skill1_FlockBatPrefab = nullptr, *skill2_BloodBallPrefab = nullptr,
                   *skill3_Alert = nullptr;
    Object* posShootBallTrans = nullptr;
    FIELDS(bloodBulletPrefab, skill1_FlockBatPrefab, skill2_BloodBallPrefab, skill3_Alert, posShootBallTrans)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = config.EnemyDraculaBoss_Skill1_TimeWaitToCast,
             .Cooldown = config.EnemyDraculaBoss_Skill1_Cooldown,
             .Action = [this] { return ReleaseBats(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyDraculaBoss_Skill2_TimeWaitToCast,
             .Cooldown = config.EnemyDraculaBoss_Skill2_Cooldown,
             .Animation = "Skill2",
             .OnStrike = [this] { ThrowBloodDrops(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyDraculaBoss_Skill3_TimeWaitToCast,
             .Cooldown = config.EnemyDraculaBoss_Skill3_Cooldown,
             .Action = [this] { return ChargeRepeatedly(); },
             .CooldownStartsAfterSkill = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement

    // Fires at the start of the attack animation, not at its "attack" event. So a warning animation comes first.
    Routine Attack() override {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Warning");
        RunParallelAction(FireVolleys({.Bullet = bloodBulletPrefab,
                                       .Origin = posShootBallTrans,
                                       .Target = GetTargetPosition(),
                                       .DamageFactor = config.EnemyDraculaBoss_BaseBloodBallDmgMul,
                                       .Speed = config.EnemyDraculaBoss_BaseBloodBallSpeed,
                                       .Size = config.EnemyDraculaBoss_BaseBloodBallSizeMul}));
        co_await Boss::Attack();
    }

private:
    Routine ReleaseBats() {
        LoopAnimation("Skill1");
        co_await RunEvenAfterDeath(SendFlocks());
    }

    Routine SendFlocks() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.EnemyDraculaBoss_Skill1_NumberFlockBats; i++) {
            SendFlockToTarget();
            co_await Seconds(config.EnemyDraculaBoss_Skill1_TimeBtwFlockBats);
        }
    }

    void SendFlockToTarget() {
        auto& flock = *Pool::Spawn<FlockOfBats>(*skill1_FlockBatPrefab, World::GetScene());
        flock.Owner().SetWorldPosition(Position());
        SpawnBatsOf(flock);
        Sound::Play("bats", Owner());
    }

    // Spawns the bats of a flock and makes them fly towards the target.
    void SpawnBatsOf(FlockOfBats& flock) {
        const Direction towardsTarget(GetTargetPosition() - Position());
        const float batHealth = Tuning().EnemyDraculaBoss_Skill1_BatHp * MaxHp;
        const float batDamage = Tuning().EnemyDraculaBoss_Skill1_BatDmgMul * Dmg;
        flock.SetMove(towardsTarget, batHealth, batDamage);
    }

    void ThrowBloodDrops() {
        for (int i = 0; i < Tuning().EnemyDraculaBoss_Skill2_NumberOfBall; i++) ThrowBloodDrop();
    }

    // Throws a drop of blood that grows on the ground until it explodes.
    void ThrowBloodDrop() {
        const GameConfig& config = Tuning();
        const Point landingPosition =
            GetRandomPositionAround(Position(), config.EnemyDraculaBoss_Skill2_RadiusSpawnBall);
        const float fuseTime = config.EnemyDraculaBoss_Skill2_TimeExitBall;
        const float sizeAtExplosion = config.EnemyDraculaBoss_Skill2_MaxSizeBall;
        TNT& explosive = PlaceExplosive({.Prefab = skill2_BloodBallPrefab,
                                         .Position = landingPosition,
                                         .DamageFactor = config.EnemyDraculaBoss_Skill2_BallDmgExplosionMul,
                                         .FuseTime = fuseTime,
                                         .Size = sizeAtExplosion,
                                         .TouchDamageFactor = config.EnemyDraculaBoss_Skill2_TouchBallDmgMul});
        Object& bloodDrop = explosive.Owner();
        FlyFromBoss(bloodDrop, landingPosition);
        GrowFromInitialSize(bloodDrop, sizeAtExplosion, fuseTime);
    }

    void FlyFromBoss(Object& bloodDrop, Point landingPosition) {
        const float flightDuration = Tuning().EnemyDraculaBoss_Skill2_TimeBallMoveToTarget;
        bloodDrop.SetWorldPosition(Position());
        MoveToWorld(bloodDrop, landingPosition, {.Seconds = flightDuration});
    }

    static void GrowFromInitialSize(Object& bloodDrop, float finalSize, float duration) {
        const float initialSize = Tuning().EnemyDraculaBoss_Skill2_SizeOriginOfBall;
        bloodDrop.Scale = Vec{1, 1} * initialSize;
        ScaleTo(bloodDrop, Vec{1, 1} * finalSize, {.Seconds = duration, .Curve = Ease::Linear});
    }

    Routine ChargeRepeatedly() {
        for (int i = 0; i < Tuning().EnemyDraculaBoss_Skill3_NumberOfDash; i++) co_await ChargeAtTarget();
    }

    // Returns the time between locking the direction and the charge. The name of the setting suggests a pause after the
    // charge, but there is none.
    static float GetLockDuration() { return Tuning().EnemyDraculaBoss_Skill3_TimeWaitAfterDashing; }

    Routine ChargeAtTarget() {
        const GameConfig& config = Tuning();
        return Charge({.Aim = {.WarningStrip = skill3_Alert,
                               .AimDuration = config.EnemyDraculaBoss_Skill3_TimePrepareDash,
                               .LockDuration = GetLockDuration(),
                               .Animation = "Skill3_Start_Loop"},
                       .Duration = config.EnemyDraculaBoss_Skill3_TimeDashing,
                       .Speed = config.EnemyDraculaBoss_Skill3_SpeedDashing,
                       .DamageFactor = config.EnemyDraculaBoss_Skill3_DmgMul,
                       .RunAnimation = "Skill3",
                       .EndAnimation = "Skill3_End"});
    }
};
COMPONENT(EnemyDraculaBoss, Boss);
