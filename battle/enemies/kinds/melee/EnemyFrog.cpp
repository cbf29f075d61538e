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
    void Approach() override {
        if (!CatchUp()) Act(Hop());
    }

private:
    Routine Hop() {
        SetStatus(HumanStatus::Idle);
        co_await Seconds(Tuning().EnemyFrog_CooldownJump);
        auto hop = sa->Play("Move");
        for (auto landing = hop.Until("attack"); !landing.Done(); co_await NextStep()) WalkTo(Target());
        Blast(jumpExplodePrefab, Position(), Tuning().EnemyFrog_DmgJumpMul, Tuning().EnemyFrog_SizeJumpMul);
        co_await hop;
    }
};
COMPONENT(EnemyFrog, Enemy)
