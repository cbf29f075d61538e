#pragma once
#include "engine/base/Geometry.h"

// Where on the screen taps follow each other: a TapSequence for each spot.
namespace TapHistory {
// Pixels by which hammering fingers stray.
constexpr float MaxTapDistance = 75;

// A tap there, whose finger went down at that real second, is over: whether it has pressed something, and paid.
void AddTap(Point position, double touchTime, bool hasPressed, bool hasPaid);
// Whether a tap there now means something that takes, and that he has seen since that real second.
bool IsDeliberateTap(Point position, double visibleSince, bool isPaid);
// Whether taps go on in or beside that area. What opens may stand aside.
bool IsTappingNear(const Rect& area);
}  // namespace TapHistory
