#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/screen/Screen.h"
#include "engine/script/Script.h"

// Touch and key input for test script commands.
namespace Script {
// Returns why a tap on the center of the box would have no effect on the box. Returns an empty string if the tap would
// work.
std::string GetReasonTapWouldFail(const VisibleBox& box);
// Returns why a tap at this position would have no effect. Returns an empty string if the tap would work.
std::string GetReasonTapWouldFailAt(Point position);
// Prepares a box for a tap on its center. Usually returns the box unchanged. If a tap on the center of a full-screen
// box would fail, for example because a dialog covers the center, moves the returned box. Its center is then near the
// lower left corner of the screen.
VisibleBox GetBoxWithTappableCenter(VisibleBox box);

// IDs of the fingers. Several fingers can touch the screen at the same time.
constexpr int TapFinger = 1, JoystickFinger = 2, HoldFinger = 3;

// The position at which a tap on an object would work, or the reason why there is none.
struct TapTarget {
    std::optional<Point> Position;
    std::string Error;
    Object* Control = nullptr;  // the object with this name; null if it is not visible, or if there are several
};
TapTarget FindTapTarget(const std::string& objectName);
// Scrolls the list that contains the object, so that a tap can work later. Does nothing if it is not in a list.
void ScrollIntoView(const Object& object);

constexpr double TapDuration = .05;  // seconds
// The following functions also simulate the game while the finger touches the screen.

// Touches the screen for `duration` seconds.
void Tap(Point position, double duration = TapDuration);
// Touches the screen at `start`, moves the finger for `duration` seconds and releases it.
void Swipe(Point start, Vec movement, double duration);
// Taps the positions in turn for `duration` seconds, with one tap every `interval` seconds.
void TapRepeatedly(const std::vector<Point>& positions, double duration, double interval);
void PressBackKey();

// Skips the words "at once". Returns false if the next word is different.
bool TryReadImmediateOption(ScriptWords& words);
}  // namespace Script
