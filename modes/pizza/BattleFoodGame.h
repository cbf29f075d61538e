#pragma once
#include "modes/shared/SideBattle.h"

// The pizza battle. The player collects pizzas from enemies until the time is up, and wins with at least one star. An
// ad revives the player once and adds time. The player keeps the pizzas after a win or a defeat, but not after giving
// up.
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
    // Waits until the time is up or the player is dead.
    Routine PlayUntilTimeUp();
    Routine OfferRevival();
    Routine ShowTimeUp();
    void EndGame();

    void OnLootPizza(int count);
    void OnWarningEnemy(Object* enemy);
    Routine ShowWarning();
};
