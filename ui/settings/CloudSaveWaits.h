#pragma once
#include "engine/base/ScopedHold.h"

// Functions for menu screens that wait for the server.

// Shows a spinner until the returned hold is released.
ScopedHold ShowSpinner();
// Tells the player that the server cannot be reached, and what to do.
void ShowServerUnreachable();
// Whether more than 30 minutes have passed since `lastTransferTime` (Unix time). This cooldown applies to uploads and
// restores of the cloud save.
bool HasCloudSaveCooldownPassed(int64_t lastTransferTime);
// Shows a toast with the remaining minutes of the cooldown that started at `lastTransferTime`.
void ShowCloudSaveCooldown(int64_t lastTransferTime);
// Reloads the menu behind the loading panel. The new menu opens after a tap.
void ReloadMenu();
