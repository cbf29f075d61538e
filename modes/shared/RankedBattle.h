#pragma once

// Prepares a duel or an arena battle: clears the data of the run and counts the battle for the quests.
void StartRankedBattle();
