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
        const bool canJump = Time::Now() >= nextJumpTime;
        if (IsTooFarFromPlayer()) TeleportCloseToPlayer();
        else if (canJump) RunAction(Jump());
    }

private:
    void StartJumpCooldown() { nextJumpTime = Time::Now() + Tuning().EnemyFrog_CooldownJump; }

    Routine Jump() {
        auto jump = PlayAnimation("Move");
        auto landing = jump.WaitForEvent("attack");
        while (!landing.IsDone()) {
            StepTowards(GetTargetPosition());
            co_await NextStep();
        }
        TriggerLandingBlast();
        co_await jump;
        StartJumpCooldown();
    }

    void TriggerLandingBlast() {
        TriggerBlast({.Area = jumpExplodePrefab,
                      .Position = Position(),
                      .DamageFactor = Tuning().EnemyFrog_DmgJumpMul,
                      .Size = Tuning().EnemyFrog_SizeJumpMul});
    }

    double nextJumpTime = 0;  // game time at which the frog can jump again
};
COMPONENT(EnemyFrog, Enemy);
