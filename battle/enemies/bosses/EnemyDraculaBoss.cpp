#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/kinds/passing/FlockOfBats.h"
#include "battle/fight/RandomPositions.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// A boss that throws blood, releases flocks of bats, leaves growing drops that explode, and charges three times in a
// row.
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
            {.FirstDelay = config.EnemyDraculaBoss_Skill1_TimeWaitToCast,
             .Cooldown = config.EnemyDraculaBoss_Skill1_Cooldown,
             .Action = [this] { return ReleaseBats(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = config.EnemyDraculaBoss_Skill2_TimeWaitToCast,
             .Cooldown = config.EnemyDraculaBoss_Skill2_Cooldown,
             .Animation = "Skill2",
             .OnStrike = [this] { ThrowBloodDrops(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = config.EnemyDraculaBoss_Skill3_TimeWaitToCast,
             .Cooldown = config.EnemyDraculaBoss_Skill3_Cooldown,
             .Action = [this] { return ChargeRepeatedly(); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement

    // Fires at the start of the attack animation, not at its "attack" event.
    Routine Attack() override {
        const GameConfig& config = Tuning();
        RunParallelAction(FireVolleys({.Bullet = bloodBulletPrefab,
                                       .Origin = posShootBallTrans,
                                       .Target = GetTargetPosition(),
                                       .DamageFactor = config.EnemyDraculaBoss_BaseBloodBallDmgMul,
                                       .Speed = config.EnemyDraculaBoss_BaseBloodBallSpeed,
                                       .Size = config.EnemyDraculaBoss_BaseBloodBallSizeMul}));
        return Boss::Attack();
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
        const Direction towardsTarget(GetTargetPosition() - Position());
        const float batHealth = Tuning().EnemyDraculaBoss_Skill1_BatHp * MaxHp;
        const float batDamage = Tuning().EnemyDraculaBoss_Skill1_BatDmgMul * Dmg;
        auto& flock = *Pool::Spawn<FlockOfBats>(*skill1_FlockBatPrefab, World::GetScene());
        flock.Owner().SetWorldPosition(Position());
        flock.SetMove(towardsTarget, batHealth, batDamage);
        constexpr const char* flockSound = "SFX/Boss dơi thả dơi";
        Sound::Play(flockSound, Owner());
    }

    void ThrowBloodDrops() {
        for (int i = 0; i < Tuning().EnemyDraculaBoss_Skill2_NumberOfBall; i++) ThrowBloodDrop();
    }

    // Throws a drop, which is a bomb that grows until it explodes.
    void ThrowBloodDrop() {
        const GameConfig& config = Tuning();
        const float initialSize = config.EnemyDraculaBoss_Skill2_SizeOriginOfBall;
        const float finalSize = config.EnemyDraculaBoss_Skill2_MaxSizeBall;
        const float fuseTime = config.EnemyDraculaBoss_Skill2_TimeExitBall;
        const Point landingPosition =
            GetRandomPositionAround(Position(), config.EnemyDraculaBoss_Skill2_RadiusSpawnBall);
        TNT& bomb = PlaceBomb({.Bomb = skill2_BloodBallPrefab,
                               .Position = landingPosition,
                               .DamageFactor = config.EnemyDraculaBoss_Skill2_BallDmgExplosionMul,
                               .FuseTime = fuseTime,
                               .Size = finalSize,
                               .TouchDamageFactor = config.EnemyDraculaBoss_Skill2_TouchBallDmgMul});
        Object& drop = bomb.Owner();
        drop.Scale = Vec{1, 1} * initialSize;
        drop.SetWorldPosition(Position());
        MoveToWorld(drop, landingPosition, {.Seconds = config.EnemyDraculaBoss_Skill2_TimeBallMoveToTarget});
        ScaleTo(drop, Vec{1, 1} * finalSize, {.Seconds = fuseTime, .Curve = Ease::Linear});
    }

    Routine ChargeRepeatedly() {
        for (int i = 0; i < Tuning().EnemyDraculaBoss_Skill3_NumberOfDash; i++) co_await ChargeAtTarget();
    }

    Routine ChargeAtTarget() {
        const GameConfig& config = Tuning();
        return Charge({.Aim = {.WarningStrip = skill3_Alert,
                               .AimDuration = config.EnemyDraculaBoss_Skill3_TimePrepareDash,
                               .LockDuration = config.EnemyDraculaBoss_Skill3_TimeWaitAfterDashing,
                               .Animation = "Skill3_Start_Loop"},
                       .Duration = config.EnemyDraculaBoss_Skill3_TimeDashing,
                       .Speed = config.EnemyDraculaBoss_Skill3_SpeedDashing,
                       .DamageFactor = config.EnemyDraculaBoss_Skill3_DmgMul,
                       .RunAnimation = "Skill3",
                       .EndAnimation = "Skill3_End"});
    }
};
COMPONENT(EnemyDraculaBoss, Boss);
