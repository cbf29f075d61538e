#pragma once
#include <string>
#include <vector>

#include "engine/screen/Screen.h"
#include "engine/script/Script.h"

// Touch and key input for test script commands.
namespace Script {
// Returns why a tap on the box would not press it, or an empty text if it would.
std::string GetPressError(const VisibleBox& box);
// Returns why a tap at this position would have no effect, or an empty text if it would have one.
std::string GetTapError(Point position);
// Returns the box with the position that a player would tap, which is usually its center. If the center of a
// full-screen box is covered, for example by a dialog, the position is the lower left corner.
VisibleBox ChooseTapPosition(VisibleBox target);
// Touches the screen at `start`, moves the finger for `duration` seconds and releases it.
void Swipe(Point start, Vec movement, double duration);
// Taps the positions in turn for `duration` seconds, with one tap every `interval` seconds.
void TapRepeatedly(const std::vector<Point>& positions, double duration, double interval);
void PressBackKey();
// Skips the words "at once" if they are next. Returns false if they are not.
bool SkipAtOnceOption(ScriptWords& words);
}  // namespace Script
