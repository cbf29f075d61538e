#include "battle/enemies/bosses/WispEnemy.h"
#include "battle/fight/RandomPositions.h"
#include "save/Tuning.h"

// A clone of Selena that wanders around and releases rotating wisps.
class EnemySelenaShadowClone : public WispEnemy {
protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {{.FirstDelay = config.StartSkill1EnemySelena,
                   .SecondDelay = config.StartSkill1SelenaBoss,
                   .Cooldown = config.CooldownSkill1EnemySelena,
                   .Condition = [this] { return !HasRotatingWisps(); },
                   .Action = [this] { return PlayAttackAnimation("Start_Skill1", [this] { ReleaseWisps(); }); }}};
    }
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    bool CanTeleport() const override { return false; }
    void ApproachTarget() override {
        constexpr float walkDuration = 2, walkDistance = 7;
        if (Time::Now() >= nextDirectionChange) {
            nextDirectionChange = Time::Now() + walkDuration;
            posMoveRandom = GetFreePositionAround(Position(), walkDistance);
        }
        StepTowards(posMoveRandom);
        SetStatus(HumanStatus::Move);
    }

private:
    // Whether the last wisps are still rotating around the clone.
    bool HasRotatingWisps() const { return !posWisp->Children().empty(); }

    void ReleaseWisps() {
        const GameConfig& config = Tuning();
        RunParallelAction(RotateAndLaunchWisps({.Count = config.NumberWispEnemySelena,
                                                .RotationDuration = config.TimeRotateWispEnemySelena,
                                                .RotationSpeed = config.SpeedRotateWispEnemySelena,
                                                .RotationDamageFactor = config.DmgRotateEnemySelena,
                                                .FlightDuration = config.TimeFlyWispEnemySelena,
                                                .FlightSpeed = config.SpeedFlyWispEnemySelena,
                                                .FlightDamageFactor = config.DmgFlyEnemySelena}));
    }

    Point posMoveRandom;
    double nextDirectionChange = 0;
};
COMPONENT(EnemySelenaShadowClone, WispEnemy)
