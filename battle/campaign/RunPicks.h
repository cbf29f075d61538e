#pragma once
#include <cstdint>

class Player;

// Saves and restores the abilities that the player has learnt in a campaign run, so that a later battle can continue
// the run.
namespace RunPicks {
// Restores the hero's abilities from the saved run.
void RestoreAbilities(Player& player);
// Saves the hero's abilities with the run. If the game closes before this call, the player has to restart the level.
// The cards that were taken in this level are then lost, but the game refunds the price of bought cards.
void SaveAbilities(const Player& player);
// Deducts the price of cards. Campaign runs record the price, so that it can be refunded. Returns false if the player
// has too few diamonds.
bool PayForCards(uint64_t diamondPrice);
}  // namespace RunPicks
