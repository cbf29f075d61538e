#pragma once
#include "content/arena/Tournament.h"
#include "modes/tournament/season/Matchmaking.h"

// Creates a random opponent from a row of the table. If `isAsStrongAsPlayer` is true, the strength depends on that of
// the player instead.
Matchmaking::Opponent GenerateOpponent(const TournamentOpponentEntity& row, bool isAsStrongAsPlayer);
