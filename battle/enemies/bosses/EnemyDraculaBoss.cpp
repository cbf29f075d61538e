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
             .Action = [this] { return PlayAttackAnimation("Skill2", [this] { ThrowBloodDrops(); }); },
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
            auto& flock = *Pool::Spawn<FlockOfBats>(*skill1_FlockBatPrefab, World::GetScene());
            flock.Owner().SetWorldPosition(Position());
            flock.SetMove(Direction(GetTargetPosition() - Position()), config.EnemyDraculaBoss_Skill1_BatHp * MaxHp,
                          config.EnemyDraculaBoss_Skill1_BatDmgMul * Dmg);
            Sound::Play("SFX/Boss dơi thả dơi", Owner());
            co_await Seconds(config.EnemyDraculaBoss_Skill1_TimeBtwFlockBats);
        }
    }

    void ThrowBloodDrops() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.EnemyDraculaBoss_Skill2_NumberOfBall; i++) {
            Point position = GetRandomPositionAround(Position(), config.EnemyDraculaBoss_Skill2_RadiusSpawnBall);
            Object& drop = PlaceBomb({.Bomb = skill2_BloodBallPrefab,
                                      .Position = position,
                                      .DamageFactor = config.EnemyDraculaBoss_Skill2_BallDmgExplosionMul,
                                      .FuseTime = config.EnemyDraculaBoss_Skill2_TimeExitBall,
                                      .Size = config.EnemyDraculaBoss_Skill2_MaxSizeBall,
                                      .TouchDamageFactor = config.EnemyDraculaBoss_Skill2_TouchBallDmgMul})
                               .Owner();
            drop.Scale = Vec{1, 1} * config.EnemyDraculaBoss_Skill2_SizeOriginOfBall;
            drop.SetWorldPosition(Position());
            MoveToWorld(drop, position, {.Seconds = config.EnemyDraculaBoss_Skill2_TimeBallMoveToTarget});
            ScaleTo(drop, Vec{1, 1} * config.EnemyDraculaBoss_Skill2_MaxSizeBall,
                    {.Seconds = config.EnemyDraculaBoss_Skill2_TimeExitBall, .Curve = Ease::Linear});
        }
    }

    Routine ChargeRepeatedly() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.EnemyDraculaBoss_Skill3_NumberOfDash; i++)
            co_await Charge({.Aim = {.Strip = skill3_Alert,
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
COMPONENT(EnemyDraculaBoss, Boss)
