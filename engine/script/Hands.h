#pragma once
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
// Touches the screen at `start`, moves the finger for `duration` seconds and releases it.
void Swipe(Point start, Vec movement, double duration);
// Taps the positions in turn for `duration` seconds, with one tap every `interval` seconds.
void TapRepeatedly(const std::vector<Point>& positions, double duration, double interval);
void PressBackKey();
// Skips the words "at once". Returns false if the next words are different.
bool TryReadImmediateOption(ScriptWords& words);
}  // namespace Script
