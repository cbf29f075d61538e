#pragma once
#include <cstdint>

class Player;

// Saves and restores the abilities that the player has learnt in a campaign run, which can continue in a later battle.
namespace RunPicks {
// Restores the hero's abilities from the saved run.
void RestoreTo(Player& player);
// Saves the hero's abilities with the run. If the game ends before that, the level starts again without the cards that
// were taken in it, and the player gets back what they have cost.
void StoreFrom(const Player& player);
// Deducts the price of cards and records it with the campaign's run, so that it can be refunded. Returns false if the
// player has too few diamonds.
bool PayForCards(uint64_t diamonds);
}  // namespace RunPicks
