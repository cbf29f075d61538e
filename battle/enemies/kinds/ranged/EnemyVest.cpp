#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy that throws its heavy case once and then walks faster.
class EnemyVest : public SkilledEnemy {
public:
    const Template* caseObjPrefab = nullptr;
    Object* casePos = nullptr;  // the case in its hand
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
                   .Action = [this] { return PlayAttackAnimation("Attack_Vali", [this] { ThrowCase(); }); }}};
    }
    bool CanAttack() const override { return !casePos->IsSelfActive() && Enemy::CanAttack(); }

private:
    void ThrowCase() {
        const GameConfig& config = Tuning();
        Point origin = casePos->WorldPosition();
        auto* projectile = Shoot(caseObjPrefab, origin, (GetTargetPosition() - origin).AngleDegrees(),
                                 config.EnemyVest_PerDmgCase, config.EnemyVest_SpeedThrowCase);
        projectile->Owner().Scale = Vec{1, 1} * config.EnemyVest_ScaleCase;
        casePos->SetActive(false);
        SpeedMove.Base = config.EnemyVest_AfterThrowCaseSpeedEnemyVest;
    }
};
COMPONENT(EnemyVest, SkilledEnemy)
