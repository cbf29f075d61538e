#include "battle/enemies/bosses/WispEnemy.h"
#include "battle/fight/RandomPositions.h"
#include "save/Tuning.h"

// A clone of Selena that wanders around and releases rotating wisps.
class EnemySelenaShadowClone : public WispEnemy {
protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {{.FirstDelay = t.StartSkill1EnemySelena,
                   .SecondDelay = t.StartSkill1SelenaBoss,
                   .Cooldown = t.CooldownSkill1EnemySelena,
                   .Condition = [this] { return !HasRotatingWisps(); },
                   .Action = [this] { return PlayAttack("Start_Skill1", [this] { ReleaseWisps(); }); }}};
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
        const GameConfig& t = Tuning();
        RunParallelAction(CreateWisps({.Count = t.NumberWispEnemySelena,
                                       .TimeRotate = t.TimeRotateWispEnemySelena,
                                       .SpeedRotate = t.SpeedRotateWispEnemySelena,
                                       .DmgRotate = t.DmgRotateEnemySelena,
                                       .TimeFly = t.TimeFlyWispEnemySelena,
                                       .SpeedFly = t.SpeedFlyWispEnemySelena,
                                       .DmgFly = t.DmgFlyEnemySelena}));
    }

    Point posMoveRandom;
    double nextDirectionChange = 0;
};
COMPONENT(EnemySelenaShadowClone, WispEnemy)
