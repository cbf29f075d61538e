#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/world/Object.h"

// What there is to press and to see just now, by names that stay the same when it is opened again.
namespace OnScreen {
using Names = std::set<std::string>;

struct Target {
    std::string Name;
    Object* Button;
};
// The buttons that are on the screen or can be scrolled into it, with nothing over them. Of the rows that a list makes
// from one template, the first two.
std::vector<Target> FindButtons();
Names GetButtonNames();
// The panel that something belongs to, by its name.
std::string GetPanelName(const std::string& buttonName);
// All that is to be seen, whatever its texts say.
Names GetVisibleNames();

// Where a finger reaches it, if need be after scrolling or a while.
std::optional<Point> FindTouchPosition(Object& button);
// Taps it once, or twice in quick succession, and lets what that brings come to rest. False: no finger reaches it.
bool Press(Object& button, int tapCount = 1);
bool Press(const std::string& name);
// Seconds after which what a tap has brought stands still.
constexpr double SettleTime = .8;
}  // namespace OnScreen
