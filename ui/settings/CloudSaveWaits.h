#pragma once
#include "engine/base/Hold.h"

// What screens of the menu show while the player waits, or has waited in vain.

// The spinner, until the hold is given back, however the wait ends.
Hold ShowSpinner();
// Says that the server has not answered, and what is to be done about it.
void ShowServerUnreachable();
// Whether half an hour has passed since then, as it must between two uploads, and between two restores.
bool HasCloudSaveCooldownPassed(int64_t lastTime);
// Says how much of it is left.
void ShowCloudSaveCooldown(int64_t lastTime);
// Builds the menu anew behind the loading panel, and lets it in at a tap.
void ReloadMenu();
