#pragma once

// Starts a battle on the first map, without enemies and with an immune hero.
void StartTestBattle();
// Loads all tables of the game by starting a test battle.
void LoadTables();
// Starts a battle with an immune hero and `enemyCount` enemies that have too much health to die. Adds one experience
// orb for each enemy, and one shot for every three enemies.
void StartCrowdedTestBattle(int enemyCount);

// Simulates `count` steps of the running game.
void SimulateSteps(int count);
