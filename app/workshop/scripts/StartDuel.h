#pragma once
#include "modes/tournament/duel/TournamentGameManager.h"

// Returns the current duel. Throws a script error if there is none.
TournamentGameManager& GetDuel();

// Starts a duel against this opponent.
void StartDuel(const HeroPvpData& opponent);
// Starts a duel against a bot. `strength` is a factor for the bot's health and damage; 1 = as strong as the player.
// `petId` is -1 for no pet.
void StartDuel(int heroId, float strength, int weaponId, int petId);
