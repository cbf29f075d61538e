#pragma once
#include "modes/shared/SideBattle.h"

// The pizza battle. After his picks the player gathers what the enemies drop, until the clock runs out: with a star
// he has won. An ad brings him back once, with more time. Won or lost, the pizzas are his, unless he gives up.
class BattleFoodGame : public SideBattle {
public:
    float DamageTaken(const Hero& hero, const DamageData& damage) override;
    void HitByNuclear(DamageData damage) override;
    void Drop(const LootData& loot, Point from, const Hop& hop) override;

protected:
    void OnWake() override;
    Routine Course() override;

private:
    Routine CountIn();
    // Until the time is up, or he lies there.
    Routine Gather();
    Routine AskToRevive();
    Routine TimeUp();
    void EndGame();

    void OnLootPizza(int count);
    void OnWarningEnemy(Object* enemy);
    Routine Warning();
};
