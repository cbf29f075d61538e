#pragma once

// Begins a battle on the first map to which nobody comes. The hero cannot be hurt.
void StartTestBattle();
// The same with so many enemies of all plain kinds who cannot die, a third as many shots and as many orbs.
void StartCrowdedTestBattle(int enemyCount);
