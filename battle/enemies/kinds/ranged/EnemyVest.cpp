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
        Skills = {{.Condition = [this] { return CanThrowCase(); },
                   .Animation = "Attack_Vali",
                   .OnStrike = [this] { ThrowCase(); }}};
    }
    bool CanAttack() const override { return !HasCase() && Enemy::CanAttack(); }

private:
    bool HasCase() const { return casePos->IsSelfActive(); }
    bool CanThrowCase() const { return HasCase() && GetDistanceToTarget() <= Tuning().EnemyVest_RangeThrowCase; }

    void ThrowCase() {
        const GameConfig& config = Tuning();
        const Point handPosition = casePos->WorldPosition();
        BulletEnemy& thrownCase = *Shoot({.Bullet = caseObjPrefab,
                                          .Origin = handPosition,
                                          .Angle = (GetTargetPosition() - handPosition).AngleDegrees(),
                                          .DamageFactor = config.EnemyVest_PerDmgCase,
                                          .Speed = config.EnemyVest_SpeedThrowCase});
        thrownCase.Owner().Scale = Vec{1, 1} * config.EnemyVest_ScaleCase;
        casePos->SetActive(false);
        SpeedMove.Base = config.EnemyVest_AfterThrowCaseSpeedEnemyVest;
    }
};
COMPONENT(EnemyVest, SkilledEnemy);
