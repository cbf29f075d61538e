#include "battle/enemies/Enemy.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// An enemy that throws off its burden when its health falls to `HealthShare` of the maximum. After that, the enemy
// walks faster by the fraction `SpeedGain`.
template <float GameConfig::*HealthShare, float GameConfig::*SpeedGain>
class BurdenedEnemy : public Enemy {
public:
    Object* burden = nullptr;
    FIELDS(burden)

    void StartNewLife() override {
        burden->SetActive(true);
        speedBoost.Release();
        Enemy::StartNewLife();
    }

protected:
    void OnDamaged() override {
        const bool carriesBurden = burden->IsSelfActive();
        const bool isBadlyHurt = Hp <= MaxHp * Tuning().*HealthShare;
        if (!IsDead() && carriesBurden && isBadlyHurt) RunAction(ThrowOffBurden());
    }

private:
    Routine ThrowOffBurden() {
        ClearStatusEffects();
        SetAllCollidersEnabled(false);
        burden->SetActive(false);
        co_await PlayAnimation("Angry");
        speedBoost = SpeedMove.AddTemporarily(Entity->SpeedMove * Tuning().*SpeedGain);
        SetAllCollidersEnabled(true);
    }

    ScopedHold speedBoost;
};

using EnemyChef = BurdenedEnemy<&GameConfig::LimitAngryEnemyChef, &GameConfig::SpeedAngryEnemyChef>;
using EnemyPrisoner =
    BurdenedEnemy<&GameConfig::EnemyPrisoner_PercentHpLossToFreedom, &GameConfig::EnemyPrisoner_SpeedUpFreedomMul>;
COMPONENT(EnemyChef, Enemy);
COMPONENT(EnemyPrisoner, Enemy);
