#pragma once
#include "engine/world/Tween.h"

// Movements of shots, effects and pickups. Routines can await them. They pause with game time and end when the object
// is released.

// Moves an object in the direction of its rotation, without end.
Tween FlyForward(Object& object, float speed);
// Moves an object to a position and rotates it in the direction of flight.
Tween FlyToPosition(Object& object, Point target, float speed);
// Moves an object towards another one until it arrives or the target is gone.
Tween FlyAfterObject(Object& object, Object& target, float speed);
// Moves an object horizontally across the visible area, `height` units above its center.
Tween FlyAcrossView(Object& object, float height, float duration, bool toLeft = false);
// Turns an object back at the edge of the visible area. Returns whether it did.
bool BounceAtViewEdge(Object& object);
// Releases an object after `delay` seconds. The object shrinks shortly before, so that it does not vanish suddenly.
void ShrinkAndRelease(Object& object, float delay);
// Keeps an object at the position of another one until the target is gone or inactive.
Tween FollowObject(Object& object, Object& target);
