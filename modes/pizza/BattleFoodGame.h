#pragma once
#include "modes/shared/SideBattle.h"

// The pizza battle, which names in the code and in the tables also call `BattleFood` or `BF`.
//
// The player collects pizzas from enemies until the time is up, and needs at least one star to win.
// The player can be revived once, which also adds time. The pizzas are lost if the player gives up.
class BattleFoodGame : public SideBattle {
public:
    float GetDamageTaken(const Hero& hero, const DamageData& damage) override;
    void ApplyNuclearExplosion(DamageData damage) override;
    void DropLoot(const LootData& loot, Point origin, const DropMotion& motion) override;

protected:
    void OnWake() override;
    Routine PlayBattle() override;

private:
    Routine OfferStartAbilities();
    Routine CountDownToStart();
    // Waits until the time is up or the player is dead.
    Routine WaitForTimeUpOrDeath();
    // Offers to revive the player if the player is dead. After a revival, the battle continues with additional time.
    Routine FightWithOneRevival();
    Routine OfferRevival();
    Routine RevivePlayerWithExtraTime();
    Routine FinishBattleAfterTimeUp();
    void FinishBattle();
    void EndGame() { FinishBattle(); }
    void SaveResult(bool isWon);

    void OnPizzasCollected(int pizzaCount);
    void ShowApproachingEnemy(Object* enemy);
    Routine ProtectPlayerDuringCutscene(float duration);
};
