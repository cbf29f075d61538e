#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that breaks up the ground in front of it and summons enemies. At low health, it leaps onto the hero.
class EnemyBigBoss : public Boss {
public:
    const Template *effSkill1 = nullptr, *alertPrb = nullptr, *effSkill3 = nullptr;
    Object* shoot = nullptr;  // origin of the ground blasts
    FIELDS(effSkill1, alertPrb, effSkill3, shoot)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = float(config.StartSkill1EnemyBigBoss),
             .Cooldown = config.CooldownSkill1EnemyBigBoss,
             .Action = [this] { return StrikeGroundRepeatedly(); }},
            {.FirstDelay = float(config.StartSkill2EnemyBigBoss),
             .Cooldown = config.CooldownSkill2EnemyBigBoss,
             .Condition = [this] { return CountSummonedEnemies() < Tuning().MaxSpawnSkill2EnemyBigBoss; },
             .Action = [this] { return PlayAttackAnimation("Skill2", [this] { SummonHelpers(); }); }},
            {.Cooldown = config.CooldownSkill3EnemyBigBoss,
             .Condition = [this] { return Hp <= MaxHp * Tuning().LimitSkill3EnemyBigBoss; },
             .Action = [this] { return LeapOntoTarget(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine StrikeGroundRepeatedly() {
        for (int i = 0; i < Tuning().MaxCountSkill1EnemyBigBoss; i++) {
            FaceTarget();
            co_await PlayAttackAnimation("Skill1", [this] { Run(SpawnBlastLine()); });
        }
        LoopAnimation("Breath");
        co_await Seconds(Tuning().RecoverySkill1EnemyBigBoss);
    }

    // Spawns a line of blasts towards the target's current position. The line continues if the boss dies.
    Routine SpawnBlastLine() {
        const GameConfig& config = Tuning();
        Vec step = Direction(GetTargetPosition() - shoot->WorldPosition()) * config.DistanceExplodeSkill1EnemyBigBoss;
        for (int i = 0; i < config.MaxExplodeSkill1EnemyBigBoss; i++) {
            TriggerBlast(effSkill1, shoot->WorldPosition() + step * float(i), config.PerDmgSkill1EnemyBigBoss);
            co_await Seconds(config.DelayExplodeSkill1EnemyBigBoss);
        }
    }

    void SummonHelpers() {
        const GameConfig& config = Tuning();
        SummonEnemies(config.IdEnemySpawnSkill2EnemyBigBoss, config.AmountSpawnSkill2EnemyBigBoss,
                      config.RadiusSpawnSkill2EnemyBigBoss, config.MaxSpawnSkill2EnemyBigBoss);
    }

    Routine LeapOntoTarget() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill3,
                     .DamageFactor = Tuning().PerDmgSkill3EnemyBigBoss,
                     .Size = scale,
                     .AirTime = Tuning().DelaySkill3EnemyBigBoss});
    }
};
COMPONENT(EnemyBigBoss, Boss)
