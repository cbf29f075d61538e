#pragma once

// A duel or a battle of the arena is about to begin: it gets a fresh run, and counts for the quests.
void StartRankedBattle();
