#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/world/Object.h"

// Finds buttons and visible objects. Their names remain the same if a panel is closed and opened again.
namespace OnScreen {
using Names = std::set<std::string>;

struct Target {
    std::string Name;
    Object* Button;
};
// Returns all buttons that can be pressed or scrolled into view, and that nothing covers. Of each list, only the first
// two rows are included.
std::vector<Target> FindButtons();
Names GetButtonNames();
// Returns the name of the panel that contains the button.
std::string GetPanelName(const std::string& buttonName);
// Returns the names of all visible objects. Texts are not compared.
Names GetVisibleNames();

// Returns a position at which the button can be touched, after scrolling and waiting if necessary. Returns nullopt if
// there is none.
std::optional<Point> FindTouchPosition(Object& button);
// Taps the button `tapCount` times (1 or 2) in quick succession and waits for `SettleTime`. Returns false if the button
// cannot be touched.
bool Press(Object& button, int tapCount = 1);
bool Press(const std::string& name);
// Seconds until the animations after a tap are finished.
constexpr double SettleTime = .8;
}  // namespace OnScreen
