#pragma once
#include <functional>
#include <string>

namespace Script {
// Tells the errors of the log that are known, and that the monkey walks on from; without it there are none.
inline std::function<bool(const std::string& error)> MonkeyForgives;
}  // namespace Script
