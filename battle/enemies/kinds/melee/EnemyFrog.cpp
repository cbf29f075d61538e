#include "battle/enemies/Enemy.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Sits, and comes nearer in hops that hurt whoever is below.
class EnemyFrog : public Enemy {
public:
    const Template* jumpExplodePrefab = nullptr;
    FIELDS(jumpExplodePrefab)

protected:
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    Routine Appear() override {
        co_await Enemy::Appear();
        Rest();
    }
    void ApproachTarget() override {
        SetStatus(HumanStatus::Idle);
        if (!TeleportIfLeftBehind() && Time::Now() >= rested) RunAction(Hop());
    }

private:
    void Rest() { rested = Time::Now() + Tuning().EnemyFrog_CooldownJump; }
    Routine Hop() {
        auto hop = sa->Play("Move");
        for (auto landing = hop.WaitForEvent("attack"); !landing.IsDone(); co_await NextStep())
            StepTowards(GetTargetPosition());
        TriggerBlast(jumpExplodePrefab, Position(), Tuning().EnemyFrog_DmgJumpMul, Tuning().EnemyFrog_SizeJumpMul);
        co_await hop;
        Rest();
    }

    double rested = 0;  // when it will be
};
COMPONENT(EnemyFrog, Enemy)
