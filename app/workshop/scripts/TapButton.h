#pragma once
#include <optional>

#include "engine/world/Object.h"

// Number of seconds until the animations after a tap are finished.
constexpr double SettleTime = .8;

// Scrolls or waits until the button can be touched, and returns the position to touch. Returns nullopt if the button
// cannot be touched.
std::optional<Point> ScrollToButtonAndGetPosition(Object& button);
// Taps the button and waits for `SettleTime`. Returns false if the button cannot be touched.
bool TapButton(Object& button);
// Taps the button with this name, which OnScreen::FindButtonsToTest() has returned before.
bool TapButton(const std::string& buttonName);
// Taps the button twice in quick succession, in the same time as TapButton(). Returns false if the button cannot be
// touched.
bool TapButtonTwice(Object& button);
