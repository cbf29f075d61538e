#pragma once
#include <functional>
#include <string>

namespace Script {
// Lets a copy of the game go on from here and do something, while this one waits. Nothing of it stays but what it
// tells.
std::string RunInFork(const std::function<std::string()>& action);
}  // namespace Script
