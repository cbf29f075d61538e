#pragma once

// Starts a battle on the first map without any enemies. The hero is immune.
void StartTestBattle();
// Starts the same battle with `enemyCount` enemies that practically cannot die, as many experience orbs, and a third as
// many shots.
void StartCrowdedTestBattle(int enemyCount);
