#pragma once
#include "engine/base/Geometry.h"

// Where on the screen taps follow each other: a TapTrail for each spot.
namespace Taps {
// Pixels by which hammering fingers stray.
constexpr float Stray = 75;

// A tap there, whose finger went down at that real second, is over: whether it has pressed something, and paid.
void Note(Point at, double down, bool hasPressed, bool hasPaid);
// Whether a tap there now means something that takes, and that he has seen since that real second.
bool Mean(Point at, double seenSince, bool isPaid);
// Whether taps go on in or beside that area. What opens may stand aside.
bool GoOnAt(const Rect& area);
}  // namespace Taps
