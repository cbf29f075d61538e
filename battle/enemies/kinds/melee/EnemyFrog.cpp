#include "battle/enemies/Enemy.h"
#include "battle/enemies/Warning.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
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
        Object* marker = MarkLandingIfClose();
        ScopedHold markerHold = marker ? Pool::KeepSpawned(*marker) : ScopedHold();
        while (!landing.IsDone()) {
            StepTowards(GetTargetPosition());
            if (marker) marker->SetWorldPosition(Position());
            co_await NextStep();
        }
        markerHold.Release();
        TriggerLandingBlast();
        co_await jump;
        StartJumpCooldown();
    }

    // Marks the area in which the frog will land. Returns nullptr if the frog is too far away to hit the target.
    Object* MarkLandingIfClose() {
        constexpr float maxDistance = 3.5f;
        constexpr float flightDuration = .58f;  // seconds until the "attack" event of the jump
        if (GetDistanceToTarget() > maxDistance) return nullptr;
        return &Warning::MarkBlast(*jumpExplodePrefab, Position(), Tuning().EnemyFrog_SizeJumpMul, flightDuration);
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
