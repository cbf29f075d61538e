#pragma once
#include <string>
#include <vector>

#include "engine/screen/Screen.h"
#include "engine/script/Script.h"

// What a script's hands can do, for the commands that use them.
namespace Script {
// Why a finger cannot press this now; an empty text if it can.
std::string GetReasonNotPressable(const VisibleBox& target);
// Why a finger there would do nothing.
std::string GetReasonNotTouchable(Point position);
// The same box, placed where a finger would go: its middle, or a corner of what fills the screen and is covered there.
VisibleBox AimAtVisiblePart(VisibleBox target);
// Puts a finger down, moves it that way within so many seconds, and lifts it.
void Swipe(Point start, Vec movement, double duration);
// Taps on these in turn for so many seconds, each tap beginning so many seconds after the last.
void TapRepeatedly(const std::vector<Point>& positions, double duration, double interval);
void PressBack();
// Reads the words "at once", if they come next: nothing is waited for.
bool ReadAtOnce(ScriptWords& words);
}  // namespace Script
