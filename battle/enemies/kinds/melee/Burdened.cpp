#include "battle/enemies/Enemy.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Carries something that holds it back. Hurt enough it throws that off, and is faster: `Limit` is the share of its
// health at which it does, `Gain` that of its speed which it gets.
template <float GameConfig::*Limit, float GameConfig::*Gain>
class BurdenedEnemy : public Enemy {
public:
    Object* burden = nullptr;
    FIELDS(burden)

    void Set() override {
        burden->SetActive(true);
        faster.Release();
        Enemy::Set();
    }

protected:
    void OnDamaged() override {
        if (!IsDead() && burden->IsSelfActive() && Hp <= MaxHp * Tuning().*Limit) RunAction(ThrowOff());
    }

private:
    Routine ThrowOff() {
        ClearStatusEffects();
        SetTangible(false);
        burden->SetActive(false);
        co_await sa->Play("Angry");
        faster = SpeedMove.Boost(Entity->SpeedMove * Tuning().*Gain);
        SetTangible(true);
    }

    Hold faster;
};

using EnemyChef = BurdenedEnemy<&GameConfig::LimitAngryEnemyChef, &GameConfig::SpeedAngryEnemyChef>;
using EnemyPrisoner =
    BurdenedEnemy<&GameConfig::EnemyPrisoner_PercentHpLossToFreedom, &GameConfig::EnemyPrisoner_SpeedUpFreedomMul>;
COMPONENT(EnemyChef, Enemy)
COMPONENT(EnemyPrisoner, Enemy)
