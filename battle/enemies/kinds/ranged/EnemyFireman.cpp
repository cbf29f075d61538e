#include "battle/enemies/Enemy.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// An enemy that breathes fire at a close hero for some seconds. Elites play a warning animation first.
class EnemyFireman : public Enemy {
public:
    Aim* fireBullet = nullptr;            // the flame at its mouth
    Overlap* attackFireCircle = nullptr;  // area that the flame damages
    FIELDS(fireBullet, attackFireCircle)

protected:
    bool IsAlignedWithTarget() const override {
        constexpr float maxDistance = 2, maxAngle = 10;
        return IsNearTarget(maxDistance, maxAngle);
    }

    Routine Attack() override {
        const GameConfig& config = Tuning();
        if (Entity->Rarity == MonsterRarity::Elite) co_await PlayAnimation("Warning");
        LoopAnimation("Attack");
        Hold flameHold = ShowTemporarily(fireBullet->Owner());
        float timeToStrike = config.EnemyFireman_CastSkillDmgInterval / 2;
        for (float remaining = config.EnemyFireman_CastSkillDuration; remaining > 0; remaining -= Time::Delta()) {
            FaceTarget();
            StepBackFromHero();
            fireBullet->AimAt(GetTargetPosition());
            timeToStrike -= Time::Delta();
            if (timeToStrike <= 0) {
                timeToStrike += config.EnemyFireman_CastSkillDmgInterval;
                InitStrike(*attackFireCircle, config.EnemyFireman_CastSkillDmgMul);
                attackFireCircle->Ray();
            }
            co_await NextStep();
        }
    }
};
COMPONENT(EnemyFireman, Enemy)
