#pragma once
#include <string>
#include <vector>

#include "engine/screen/Screen.h"
#include "engine/script/Script.h"

// Touch and key input for test script commands.
namespace Script {
// Returns why a tap on the center of the box would have no effect on the box. Returns an empty text if the tap would
// work.
std::string GetReasonTapWouldFail(const VisibleBox& box);
// Returns why a tap at this position would have no effect. Returns an empty text if the tap would work.
std::string GetReasonTapWouldFailAt(Point position);
// Returns a copy of the box whose center is the position that a player would tap. If the center of a full-screen box
// cannot be tapped, for example because a dialog covers it, the copy is moved so that its center is near the lower left
// corner of the screen. All other boxes are returned unchanged.
VisibleBox GetBoxWithTappableCenter(VisibleBox box);
// Touches the screen at `start`, moves the finger for `duration` seconds and releases it.
void Swipe(Point start, Vec movement, double duration);
// Taps the positions in turn for `duration` seconds, with one tap every `interval` seconds.
void TapRepeatedly(const std::vector<Point>& positions, double duration, double interval);
void PressBackKey();
// Skips the words "at once" if they are next. Returns false if they are not.
bool TryReadImmediateOption(ScriptWords& words);
}  // namespace Script
