#pragma once
#include "modes/tournament/duel/TournamentGameManager.h"

// The duel that is on. Without one the script ends.
TournamentGameManager& GetDuel();

// Begins a duel against that opponent.
void StartDuel(const HeroPvpData& opponent);
// Against somebody with so many times the health and damage of the player's equal; -1 is no pet.
void StartDuel(int heroId, float strength, int weaponId, int petId);
