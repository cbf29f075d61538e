#include "battle/enemies/Enemy.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// An enemy that moves in jumps and damages targets where it lands.
class EnemyFrog : public Enemy {
public:
    const Template* jumpExplodePrefab = nullptr;
    FIELDS(jumpExplodePrefab)

protected:
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    Routine PlaySpawnAnimation() override {
        co_await Enemy::PlaySpawnAnimation();
        StartJumpCooldown();
    }
    void ApproachTarget() override {
        SetStatus(HumanStatus::Idle);
        if (!TeleportIfFarFromPlayer() && Time::Now() >= nextJump) RunAction(Jump());
    }

private:
    void StartJumpCooldown() { nextJump = Time::Now() + Tuning().EnemyFrog_CooldownJump; }
    Routine Jump() {
        auto animation = PlayAnimation("Move");
        auto landing = animation.WaitForEvent("attack");
        while (!landing.IsDone()) {
            StepTowards(GetTargetPosition());
            co_await NextStep();
        }
        TriggerBlast(jumpExplodePrefab, Position(), Tuning().EnemyFrog_DmgJumpMul, Tuning().EnemyFrog_SizeJumpMul);
        co_await animation;
        StartJumpCooldown();
    }

    double nextJump = 0;  // game time at which the frog can jump again
};
COMPONENT(EnemyFrog, Enemy)
