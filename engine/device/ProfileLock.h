#pragma once
#include <string>

#include "engine/base/ScopedHold.h"

// Locks a profile for this instance of the game, until the hold is released. Throws if another instance uses the
// profile, or if its folder is not writable.
ScopedHold LockProfile(const std::string& profilePath);
