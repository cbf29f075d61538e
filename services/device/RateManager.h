#pragma once
#include "engine/device/Task.h"

// Asks players what they think of the game. It is in no store yet: a stand-in notes the request in the journal.
namespace RateManager {

// Lets the store show its prompt, if the store wants to. Whether all went without an error; the player is told of none.
Task<bool> OpenPromptReview();
// Opens the game's page in the store.
void OpenStoreReview();

}  // namespace RateManager
