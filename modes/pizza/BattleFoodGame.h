#pragma once
#include "modes/shared/SideBattle.h"

// The pizza battle. After his picks the player gathers what the enemies drop, until the clock runs out: with a star
// he has won. An ad brings him back once, with more time. Won or lost, the pizzas are his, unless he gives up.
class BattleFoodGame : public SideBattle {
public:
    float GetDamageTaken(const Hero& hero, const DamageData& damage) override;
    void ApplyNuclearHit(DamageData damage) override;
    void DropLoot(const LootData& loot, Point origin, const DropMotion& motion) override;

protected:
    void OnWake() override;
    Routine PlayBattle() override;

private:
    Routine CountDownToStart();
    // Until the time is up, or he lies there.
    Routine PlayUntilTimeUp();
    Routine OfferRevival();
    Routine ShowTimeUp();
    void EndGame();

    void OnLootPizza(int count);
    void OnWarningEnemy(Object* enemy);
    Routine ShowWarning();
};
