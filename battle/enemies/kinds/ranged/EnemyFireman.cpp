#include "battle/enemies/Enemy.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// Goes on until the hero stands beside him, and then breathes fire, which follows him for seconds. An elite's reaches
// so far that he has to draw breath first.
class EnemyFireman : public Enemy {
public:
    Aim* fireBullet = nullptr;            // the flame, at his mouth
    Overlap* attackFireCircle = nullptr;  // whom it burns
    FIELDS(fireBullet, attackFireCircle)

protected:
    bool IsAlignedWithTarget() const override {
        constexpr float near = 2, degrees = 10;
        return IsNearTarget(near, degrees);
    }

    Routine Attack() override {
        const GameConfig& t = Tuning();
        if (Entity->Rarity == MonsterRarity::Elite) co_await sa->Play("Warning");
        sa->Play("Attack", true);
        Hold flame = ShowWhileHeld(fireBullet->Owner());
        float tick = t.EnemyFireman_CastSkillDmgInterval / 2;
        for (float left = t.EnemyFireman_CastSkillDuration; left > 0; left -= Time::Delta()) {
            FaceTarget();
            StepBackFromHero();
            fireBullet->AimAt(GetTargetPosition());
            tick -= Time::Delta();
            if (tick <= 0) {
                tick += t.EnemyFireman_CastSkillDmgInterval;
                InitStrike(*attackFireCircle, t.EnemyFireman_CastSkillDmgMul);
                attackFireCircle->Ray();
            }
            co_await NextStep();
        }
    }
};
COMPONENT(EnemyFireman, Enemy)
