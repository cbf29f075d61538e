#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// Hurls his heavy case once, and is quicker without it.
class EnemyVest : public SkilledEnemy {
public:
    const Template* caseObjPrefab = nullptr;
    Object* casePos = nullptr;  // the case in his hand
    FIELDS(caseObjPrefab, casePos)

    void Set() override {
        casePos->SetActive(true);
        SkilledEnemy::Set();
        SpeedMove.Base = Tuning().EnemyVest_BaseSpeedEnemyVest;
    }

protected:
    void OnWake() override {
        Skills = {{.Condition =
                       [this] {
                           return casePos->IsSelfActive() && GetDistanceToTarget() <= Tuning().EnemyVest_RangeThrowCase;
                       },
                   .Action = [this] { return PlayAttack("Attack_Vali", [this] { ThrowCase(); }); }}};
    }
    bool CanAttack() const override { return !casePos->IsSelfActive() && Enemy::CanAttack(); }

private:
    void ThrowCase() {
        const GameConfig& t = Tuning();
        Point from = casePos->WorldPosition();
        auto* thrown = Shoot(caseObjPrefab, from, (GetTargetPosition() - from).AngleDegrees(), t.EnemyVest_PerDmgCase,
                             t.EnemyVest_SpeedThrowCase);
        thrown->Owner().Scale = Vec{1, 1} * t.EnemyVest_ScaleCase;
        casePos->SetActive(false);
        SpeedMove.Base = t.EnemyVest_AfterThrowCaseSpeedEnemyVest;
    }
};
COMPONENT(EnemyVest, SkilledEnemy)
