#pragma once
#include "engine/base/Hold.h"

// What screens of the menu show while the player waits.

// The spinner, until the hold is given back, however the wait ends.
Hold ShowSpinner();
// Builds the menu anew behind the loading panel, and lets it in at a tap.
void ReloadMenu();
