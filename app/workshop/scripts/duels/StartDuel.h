#pragma once
#include "modes/tournament/duel/TournamentGameManager.h"

// Returns the current duel. Throws a script error if there is none.
TournamentGameManager& GetDuelGameManager();

// Starts a duel against this opponent.
void StartDuel(const HeroPvpData& opponent);
constexpr int NoPet = -1;
// Starts a duel against a bot. `opponentStrength` is a factor for the bot's health and damage; 1 = as strong as the
// player. `petId` can be `NoPet`.
void StartDuel(int heroId, float opponentStrength, int weaponId, int petId);
