#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Hold.h"

class Box;
class Object;

// What has been in sight of late. A player means only what he has seen: what has just opened, been uncovered or taken
// another's place lies under his finger by accident.
namespace VisibilityTracker {
// Pixels that something may move and still be where it was.
constexpr float MoveTolerance = 40;

// Remembers what a finger would land on now; each step of the world ends with it.
void Update();
// Notes nothing until the hold is given back: for a script that lets hours pass without a finger, most of the work.
Hold PauseTracking();
// Whether a finger on that pixel means this box, which has been in sight at its place for a glance. What sinks, swells
// or pops up stays at its place. A button that has just got another face means something else now; one whose numbers
// change is still the same.
bool WasSeenLongEnough(Box& box, Point position);
// The real time from which on something that takes has been seen, wherever it stood.
double GetVisibleSince(const Object& object);
// Where it stands, whether or not it swells or sinks there.
Point GetRestPosition(const Object& object);
}  // namespace VisibilityTracker
