#include "battle/enemies/bosses/WispEnemy.h"
#include "battle/fight/RandomPositions.h"
#include "save/Tuning.h"

// A clone of Selena that wanders around and releases rotating wisps.
class EnemySelenaShadowClone : public WispEnemy {
protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {{.FirstUseDelay = config.StartSkill1EnemySelena,
                   .SecondUseDelay = config.StartSkill1SelenaBoss,
                   .Cooldown = config.CooldownSkill1EnemySelena,
                   .Condition = [this] { return !HasRotatingWisps(); },
                   .Animation = "Start_Skill1",
                   .OnStrike = [this] { ReleaseWisps(); }}};
    }
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    bool CanTeleport() const override { return false; }
    void ApproachTarget() override {
        const bool needsNewGoal = Time::Now() >= nextGoalTime;
        if (needsNewGoal) ChooseRandomGoal();
        StepTowards(goal);
        SetStatus(HumanStatus::Move);
    }

private:
    // Whether wisps of the previous attack are still rotating around this enemy.
    bool HasRotatingWisps() const { return !posWisp->Children().empty(); }

    void ChooseRandomGoal() {
        constexpr float walkDuration = 2, walkDistance = 7;
        nextGoalTime = Time::Now() + walkDuration;
        goal = GetFreePositionAround(Position(), walkDistance);
    }

    void ReleaseWisps() { RunParallelAction(RotateAndLaunchWisps(GetWispParams())); }

    static WispParams GetWispParams() {
        const GameConfig& config = Tuning();
        return {.Count = config.NumberWispEnemySelena,
                .RotationDuration = config.TimeRotateWispEnemySelena,
                .RotationSpeed = config.SpeedRotateWispEnemySelena,
                .RotationDamageFactor = config.DmgRotateEnemySelena,
                .FlightDuration = config.TimeFlyWispEnemySelena,
                .FlightSpeed = config.SpeedFlyWispEnemySelena,
                .FlightDamageFactor = config.DmgFlyEnemySelena};
    }

    Point goal;
    double nextGoalTime = 0;  // game time at which the clone changes its direction
};
COMPONENT(EnemySelenaShadowClone, WispEnemy);
