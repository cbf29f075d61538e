#pragma once

// The switch between a player's game and a developer's. Only `--developer` and scripts turn it on.
namespace Developer {

// Hangs a tab over every scene that opens the cheats. Nothing else in the game leads to them.
void AddCheatTab();

}  // namespace Developer
