#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy that carries a heavy suitcase. It throws the suitcase once and then walks faster.
class EnemyVest : public SkilledEnemy {
public:
    const Template* caseObjPrefab = nullptr;
    Object* casePos = nullptr;  // the suitcase in its hand
    FIELDS(caseObjPrefab, casePos)

    void StartNewLife() override {
        GetSuitcaseInHand().SetActive(true);
        SkilledEnemy::StartNewLife();
        SpeedMove.Base = Tuning().EnemyVest_BaseSpeedEnemyVest;
    }

protected:
    void OnWake() override {
        Skills = {{.Condition = [this] { return CanThrowSuitcase(); },
                   .Animation = "Attack_Vali",
                   .OnStrike = [this] { ThrowSuitcase(); }}};
    }
    bool CanAttack() const override { return !HasSuitcase() && Enemy::CanAttack(); }

private:
    Object& GetSuitcaseInHand() const { return *casePos; }
    bool HasSuitcase() const { return GetSuitcaseInHand().IsSelfActive(); }
    bool CanThrowSuitcase() const {
        return HasSuitcase() && GetDistanceToTarget() <= Tuning().EnemyVest_RangeThrowCase;
    }

    void ThrowSuitcase() {
        LaunchSuitcaseAtTarget();
        GetSuitcaseInHand().SetActive(false);
        const float speedWithoutSuitcase = Tuning().EnemyVest_AfterThrowCaseSpeedEnemyVest;
        SpeedMove.Base = speedWithoutSuitcase;
    }

    void LaunchSuitcaseAtTarget() {
        const GameConfig& config = Tuning();
        const Point handPosition = GetSuitcaseInHand().WorldPosition();
        BulletEnemy& suitcase = *Shoot({.Bullet = caseObjPrefab,
                                        .Origin = handPosition,
                                        .Angle = (GetTargetPosition() - handPosition).AngleDegrees(),
                                        .DamageFactor = config.EnemyVest_PerDmgCase,
                                        .Speed = config.EnemyVest_SpeedThrowCase});
        suitcase.Owner().Scale = Vec{1, 1} * config.EnemyVest_ScaleCase;
    }
};
COMPONENT(EnemyVest, SkilledEnemy);
