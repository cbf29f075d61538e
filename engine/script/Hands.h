#pragma once
#include <string>

#include "engine/screen/Screen.h"

// What a script's hands can do, for the commands that use them.
namespace Script {
// Why a finger cannot press this now; an empty text if it can.
std::string WhyNotPress(const SeenBox& target);
// The same, placed where a finger would go: its middle, or a corner of what fills the screen and is covered there.
SeenBox AimAt(SeenBox target);
// Puts a finger down, moves it that way within so many seconds, and lifts it.
void Touch(Point from, Vec way, double seconds);
void PressBack();
}  // namespace Script
