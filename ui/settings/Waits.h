#pragma once
#include "engine/base/Hold.h"

// What the settings show while they wait.

// The spinner, until the hold is given back, however the wait ends.
Hold ShowSpinner();
// Builds the menu anew behind the loading panel, and lets it in at a tap.
void ReloadMenu();
