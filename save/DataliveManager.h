#pragma once

// The state of what is being played, which is not kept: Live::Zone and its like.
namespace DataliveManager {

// Chooses what the game is tuned by, once the remote configuration is loaded.
void AfterInit();

}  // namespace DataliveManager
