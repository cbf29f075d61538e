#include "battle/enemies/bosses/FirstBoss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that breaks up the ground in front of it and summons enemies. At low health, it leaps onto the hero.
class EnemyBigBoss : public FirstBoss {
public:
    // The blast of a punch, and the marker and the blast of a landing.
    const Template *effSkill1 = nullptr, *alertPrb = nullptr, *effSkill3 = nullptr;
    Object* shoot = nullptr;  // origin of the ground blasts
    FIELDS(effSkill1, alertPrb, effSkill3, shoot)

protected:
    void OnWake() override {
        exhaustedAnimation = "Breath";
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = float(config.StartSkill1EnemyBigBoss),
             .Cooldown = config.CooldownSkill1EnemyBigBoss,
             .Action = [this] { return StrikeGroundAndRecover(); }},
            {.FirstUseDelay = float(config.StartSkill2EnemyBigBoss),
             .Cooldown = config.CooldownSkill2EnemyBigBoss,
             .Condition = [this] { return CanSummonHelpers(); },
             .Animation = "Skill2",
             .OnStrike = [this] { SummonHelpers(); }},
            {.Cooldown = config.CooldownSkill3EnemyBigBoss,
             .Condition = [this] { return IsHealthLow(); },
             .Action = [this] { return LeapOntoTarget(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    bool CanSummonHelpers() { return CountSummonedEnemies() < Tuning().MaxSpawnSkill2EnemyBigBoss; }
    bool IsHealthLow() const { return Hp <= MaxHp * Tuning().LimitSkill3EnemyBigBoss; }

    Point GetFistPosition() const { return shoot->WorldPosition(); }

    Routine PerformSignatureMove() override {
        co_await LeapOntoTarget();
        co_await LeapOntoTarget();
        co_await StrikeGroundRepeatedly();
    }

    Routine StrikeGroundAndRecover() {
        co_await StrikeGroundRepeatedly();
        LoopAnimation(exhaustedAnimation);
        co_await Seconds(Tuning().RecoverySkill1EnemyBigBoss);
    }

    Routine StrikeGroundRepeatedly() {
        for (int i = 0; i < Tuning().MaxCountSkill1EnemyBigBoss; i++) {
            FaceTarget();
            co_await PlayAttackAnimation("Skill1", [this] { Run(SpawnBlastLine()); });
        }
    }

    // Spawns one blast after another, each farther from the fist of the boss than the one before. The direction is that
    // of the target at the start. If the boss moves in the meantime, the remaining blasts still start from its fist.
    // The line of blasts continues if the boss dies.
    Routine SpawnBlastLine() {
        const GameConfig& config = Tuning();
        const Direction towardsTarget(GetTargetPosition() - GetFistPosition());
        const Vec blastSpacing = towardsTarget * config.DistanceExplodeSkill1EnemyBigBoss;
        for (int i = 0; i < config.MaxExplodeSkill1EnemyBigBoss; i++) {
            const Vec offsetFromFist = blastSpacing * float(i);
            const bool isFirstOfLine = i == 0;
            SpawnGroundBlast(offsetFromFist, isFirstOfLine ? "quake" : "");
            co_await Seconds(config.DelayExplodeSkill1EnemyBigBoss);
        }
    }

    // One sound accompanies the whole line, because many quiet explosions would be hardly audible.
    void SpawnGroundBlast(Vec offsetFromFist, std::string sound) {
        TriggerBlast({.Area = effSkill1,
                      .Position = GetFistPosition() + offsetFromFist,
                      .DamageFactor = Tuning().PerDmgSkill1EnemyBigBoss,
                      .Sound = std::move(sound),
                      .Volume = 1});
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
COMPONENT(EnemyBigBoss, FirstBoss);
