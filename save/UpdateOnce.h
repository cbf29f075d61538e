#pragma once
#include <functional>
#include <string>

// Calls `change` once in each profile, after an update of the game. `version` is the version that introduced the
// change.
void ChangeOnceAfterUpdate(const std::string& version, const std::function<void()>& change);
