#pragma once
#include "modes/tournament/duel/TournamentGameManager.h"

// The duel that is on. Without one the script ends.
TournamentGameManager& TheDuel();

// Begins a duel against that opponent.
void BeginDuel(const HeroPvpData& opponent);
// Against somebody with so many times the health and damage of the player's equal; -1 is no pet.
void BeginDuel(int hero, float strength, int weapon, int pet);
