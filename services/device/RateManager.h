#pragma once
#include "engine/device/Task.h"

// Asks players to review the game. The store's review prompt is simulated: requests are only written to the journal.
namespace RateManager {

// Asks the store to show its review prompt. Returns whether the request succeeded, although the store may still show
// nothing.
Task<bool> OpenPromptReview();
// Opens the game's page in the store.
void OpenStoreReview();

}  // namespace RateManager
