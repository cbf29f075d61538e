#pragma once
#include <string>
#include <vector>

#include "engine/screen/Screen.h"
#include "engine/script/Script.h"

// What a script's hands can do, for the commands that use them.
namespace Script {
// Why a finger cannot press this now; an empty text if it can.
std::string WhyNotPress(const SeenBox& target);
// Why a finger there would do nothing.
std::string WhyNotTouch(Point at);
// The same box, placed where a finger would go: its middle, or a corner of what fills the screen and is covered there.
SeenBox AimAt(SeenBox target);
// Puts a finger down, moves it that way within so many seconds, and lifts it.
void Touch(Point from, Vec way, double seconds);
// Taps on these in turn for so many seconds, each tap beginning so many seconds after the last.
void Hammer(const std::vector<Point>& spots, double seconds, double apart);
void PressBack();
// Reads the words "at once", if they come next: nothing is waited for.
bool IsAtOnce(ScriptWords& words);
}  // namespace Script
