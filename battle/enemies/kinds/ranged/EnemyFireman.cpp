#include "battle/enemies/DangerSign.h"
#include "battle/enemies/Enemy.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// An enemy that breathes fire at a close hero for some seconds. A warning animation comes first.
class EnemyFireman : public Enemy {
public:
    Aim* fireBullet = nullptr;            // the flame at its mouth
    Overlap* attackFireCircle = nullptr;  // area that the flame damages
    FIELDS(fireBullet, attackFireCircle)

protected:
    bool IsAlignedWithTarget() const override {
        constexpr float maxDistance = 2, maxAngle = 10;
        return IsTargetCloseOrAtSameHeight(maxDistance, maxAngle);
    }

    Routine Attack() override {
        ScopedHold dangerSign = ShowDangerSign(*this, /*isAlwaysUrgent=*/true);
        co_await PlayAnimation("Warning");
        LoopAnimation("Attack");
        Object& flame = fireBullet->Owner();
        ScopedHold flameHold = ShowTemporarily(flame);
        float timeToStrike = Tuning().EnemyFireman_CastSkillDmgInterval / 2;
        float remainingTime = Tuning().EnemyFireman_CastSkillDuration;
        while (remainingTime > 0) {
            AimFlame();
            timeToStrike -= Time::Delta();
            if (timeToStrike <= 0) {
                DamageTargetsInFlame();
                timeToStrike += Tuning().EnemyFireman_CastSkillDmgInterval;
            }
            co_await NextStep();
            remainingTime -= Time::Delta();
        }
    }

private:
    void AimFlame() {
        FaceTarget();
        StepBackFromTarget();
        fireBullet->AimAt(GetTargetPosition());
    }

    void DamageTargetsInFlame() {
        InitStrike(*attackFireCircle, Tuning().EnemyFireman_CastSkillDmgMul);
        attackFireCircle->StartAttack();
    }
};
COMPONENT(EnemyFireman, Enemy);
