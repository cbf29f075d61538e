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
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = t.EnemyDraculaBoss_Skill1_TimeWaitToCast,
             .Cooldown = t.EnemyDraculaBoss_Skill1_Cooldown,
             .Action = [this] { return ReleaseBats(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyDraculaBoss_Skill2_TimeWaitToCast,
             .Cooldown = t.EnemyDraculaBoss_Skill2_Cooldown,
             .Action = [this] { return PlayAttack("Skill2", [this] { ThrowBloodDrops(); }); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyDraculaBoss_Skill3_TimeWaitToCast,
             .Cooldown = t.EnemyDraculaBoss_Skill3_Cooldown,
             .Action = [this] { return ChargeRepeatedly(); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnAnnouncementEnded() override {}  // the first cooldowns already run during the announcement

    // Fires at the start of the attack animation, not at its "attack" event.
    Routine Attack() override {
        const GameConfig& t = Tuning();
        RunParallelAction(Fire({.Bullet = bloodBulletPrefab,
                                .Origin = posShootBallTrans,
                                .Target = GetTargetPosition(),
                                .DamageFactor = t.EnemyDraculaBoss_BaseBloodBallDmgMul,
                                .Speed = t.EnemyDraculaBoss_BaseBloodBallSpeed,
                                .Size = t.EnemyDraculaBoss_BaseBloodBallSizeMul}));
        return Boss::Attack();
    }

private:
    Routine ReleaseBats() {
        sa->Play("Skill1", true);
        co_await RunBeyondDeath(SendFlocks());
    }

    Routine SendFlocks() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemyDraculaBoss_Skill1_NumberFlockBats; i++) {
            auto& flock = *Pool::Spawn<FlockOfBats>(*skill1_FlockBatPrefab, World::GetScene());
            flock.Owner().SetWorldPosition(Position());
            flock.SetMove(Direction(GetTargetPosition() - Position()), t.EnemyDraculaBoss_Skill1_BatHp * MaxHp,
                          t.EnemyDraculaBoss_Skill1_BatDmgMul * Dmg);
            Sound::Play("SFX/Boss dơi thả dơi", Owner());
            co_await Seconds(t.EnemyDraculaBoss_Skill1_TimeBtwFlockBats);
        }
    }

    void ThrowBloodDrops() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemyDraculaBoss_Skill2_NumberOfBall; i++) {
            Point position = GetRandomPositionAround(Position(), t.EnemyDraculaBoss_Skill2_RadiusSpawnBall);
            Object& drop = PlaceBomb({.Bomb = skill2_BloodBallPrefab,
                                      .Position = position,
                                      .DamageFactor = t.EnemyDraculaBoss_Skill2_BallDmgExplosionMul,
                                      .FuseTime = t.EnemyDraculaBoss_Skill2_TimeExitBall,
                                      .Size = t.EnemyDraculaBoss_Skill2_MaxSizeBall,
                                      .TouchDamageFactor = t.EnemyDraculaBoss_Skill2_TouchBallDmgMul})
                               .Owner();
            drop.Scale = Vec{1, 1} * t.EnemyDraculaBoss_Skill2_SizeOriginOfBall;
            drop.SetWorldPosition(Position());
            MoveToWorld(drop, position, {.Seconds = t.EnemyDraculaBoss_Skill2_TimeBallMoveToTarget});
            ScaleTo(drop, Vec{1, 1} * t.EnemyDraculaBoss_Skill2_MaxSizeBall,
                    {.Seconds = t.EnemyDraculaBoss_Skill2_TimeExitBall, .Curve = Ease::Linear});
        }
    }

    Routine ChargeRepeatedly() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemyDraculaBoss_Skill3_NumberOfDash; i++)
            co_await Charge({.Aim = {.Strip = skill3_Alert,
                                     .AimDuration = t.EnemyDraculaBoss_Skill3_TimePrepareDash,
                                     .LockDuration = t.EnemyDraculaBoss_Skill3_TimeWaitAfterDashing,
                                     .Animation = "Skill3_Start_Loop"},
                             .Duration = t.EnemyDraculaBoss_Skill3_TimeDashing,
                             .Speed = t.EnemyDraculaBoss_Skill3_SpeedDashing,
                             .DamageFactor = t.EnemyDraculaBoss_Skill3_DmgMul,
                             .RunAnimation = "Skill3",
                             .EndAnimation = "Skill3_End"});
    }
};
COMPONENT(EnemyDraculaBoss, Boss)
