#pragma once
#include <string>
#include <vector>

#include "engine/screen/Screen.h"
#include "engine/script/Script.h"

// Touch and key input for play script commands.
namespace Script {
// Returns why a tap on the box would have no effect, or an empty text if it would press it.
std::string GetReasonNotPressable(const VisibleBox& target);
// Returns why a tap at this position would have no effect, or an empty text.
std::string GetReasonNotTouchable(Point position);
// Returns the box with the position that a player would tap: usually its center. If a full-screen box, such as the
// background of a dialog, is covered there, this is its lower left corner.
VisibleBox AimAtVisiblePart(VisibleBox target);
// Touches the screen at `start`, moves the finger for `duration` seconds and releases it.
void Swipe(Point start, Vec movement, double duration);
// Taps the positions in turn for `duration` seconds, with one tap every `interval` seconds.
void TapRepeatedly(const std::vector<Point>& positions, double duration, double interval);
void PressBack();
// Skips the words "at once" if they are next. Returns whether they were there.
bool ReadAtOnce(ScriptWords& words);
}  // namespace Script
