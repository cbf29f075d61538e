#include "battle/enemies/bosses/WispEnemy.h"
#include "battle/fight/RandomPositions.h"
#include "save/Tuning.h"

// Wanders about with lights of its own: hardly have they flown off when she conjures others.
class EnemySelenaShadowClone : public WispEnemy {
protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {{.FirstDelay = t.StartSkill1EnemySelena,
                   .SecondDelay = t.StartSkill1SelenaBoss,
                   .Cooldown = t.CooldownSkill1EnemySelena,
                   .Condition = [this] { return !IsLit(); },
                   .Action = [this] { return PlayAttack("Start_Skill1", [this] { Conjure(); }); }}};
    }
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    bool CanTeleport() const override { return false; }
    void ApproachTarget() override {
        constexpr float secondsOneWay = 2, wayLength = 7;
        if (Time::Now() >= nextWay) {
            nextWay = Time::Now() + secondsOneWay;
            posMoveRandom = GetFreePositionAround(Position(), wayLength);
        }
        StepTowards(posMoveRandom);
        SetStatus(HumanStatus::Move);
    }

private:
    // Whether her last lights still turn.
    bool IsLit() const { return !posWisp->Children().empty(); }

    void Conjure() {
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
    double nextWay = 0;
};
COMPONENT(EnemySelenaShadowClone, WispEnemy)
