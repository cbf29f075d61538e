#pragma once
#include "modes/tournament/duel/TournamentGameManager.h"

// Returns the current duel. Fails the script if there is none.
TournamentGameManager& GetDuel();

// Starts a duel against this opponent.
void StartDuel(const HeroPvpData& opponent);
// Starts a duel against a bot. Its health and damage are `strength` times those of an opponent equal to the player. A
// `petId` of -1 means no pet.
void StartDuel(int heroId, float strength, int weaponId, int petId);
