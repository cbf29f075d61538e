#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Hold.h"

class Box;
class Object;

// What has been in sight of late. A player means only what he has seen: what has just opened, been uncovered or taken
// another's place lies under his finger by accident.
namespace Sight {
// Pixels that something may move and still be where it was.
constexpr float Nudge = 40;

// Remembers what a finger would land on now; each step of the world ends with it.
void Step();
// Notes nothing until the hold is given back: for a script that lets hours pass without a finger, most of the work.
Hold LookAway();
// Whether a finger on that pixel means this box, which has been in sight at its place for a glance. What sinks, swells
// or pops up stays at its place. A button that has just got another face means something else now; one whose numbers
// change is still the same.
bool IsSeen(Box& box, Point at);
// The real time from which on something that takes has been seen, wherever it stood.
double SeenSince(const Object& o);
// Where it stands, whether or not it swells or sinks there.
Point StandOf(const Object& o);
}  // namespace Sight
