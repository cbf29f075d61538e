#pragma once

// The state of what is being played, which is not kept: Live::Zone, Live::Ability and their like.
namespace DataliveManager {

// Chooses what the game is tuned by, once the remote configuration is loaded.
void AfterInit();
// Empties the abilities of the duel, the titan battle and the daily boss.
void ClearAbility();

}  // namespace DataliveManager
