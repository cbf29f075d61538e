#pragma once

// The steps that start the game, in this order. Each does nothing if it has already succeeded, so the player can retry
// the start after an error. They throw an exception if a file is damaged.
namespace GameStart {

// Creates the services, which then continue to start in the background, and opens the saved game.
void StartServices();
// Loads the tuning values, the tables and the player's records. Requires that all services have started.
void LoadGameData();

}  // namespace GameStart
