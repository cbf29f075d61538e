#pragma once
#include <functional>
#include <string>

namespace Script {
// Runs `action` in a forked copy of the game and returns its result. The original game waits and does not change.
// Throws a ScriptError if the action fails or crashes.
std::string RunInFork(const std::function<std::string()>& action);
}  // namespace Script
