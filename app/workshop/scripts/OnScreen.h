#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/world/Object.h"

// Finds buttons and visible objects by names that remain the same when a panel is closed and opened again. The tests
// that press every button use them to recognize a screen.
namespace OnScreen {
using Names = std::set<std::string>;

struct NamedButton {
    std::string Name;
    Object* Button;
};
// Returns all uncovered buttons that can be pressed or scrolled into view. In a list, returns only the buttons of the
// first two rows.
std::vector<NamedButton> FindButtonsToTest();
Names GetNamesOfButtonsToTest();
// Returns the name of the panel that contains the button.
std::string GetPanelNameOfButton(const std::string& buttonName);
Names GetVisibleObjectNames();
}  // namespace OnScreen
