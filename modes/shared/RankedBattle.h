#pragma once

// Prepares a duel or an arena match: clears the data of the previous run and counts the battle for quests.
void PrepareRankedBattle();
