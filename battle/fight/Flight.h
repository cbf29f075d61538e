#pragma once
#include "engine/world/Tween.h"

// Movements of shots, effects and pickups. Routines can await the returned tweens. A movement pauses with game time and
// ends when the object is released.

// Results of the step functions that RunEveryStepUntilTrue() repeats.
constexpr bool KeepRunning = false, StopRunning = true;

// Calls `callback` in every step of game time until the object is released.
Tween RunEveryStep(Object& object, std::function<void()> callback);

// Calls `callback` after `delay` seconds of game time, unless the object has been released by then.
Tween CallAfterDelay(Object& object, float delay, std::function<void()> callback);

// Moves an object in the direction of its rotation until the object is released.
Tween FlyForward(Object& object, float speed);
// Moves an object to a position and rotates it in the direction of flight.
Tween FlyToPosition(Object& object, Point target, float speed);
// Moves an object towards a target until the object arrives or the target is released.
Tween FlyTowardsObject(Object& object, Object& target, float speed);
// Moves an object horizontally across the visible area.
enum class FlightSide { FromLeft, FromRight };
Tween FlyAcrossScreen(Object& object, float heightAboveCenter, float duration, FlightSide start = FlightSide::FromLeft);
// Makes an object bounce off the edge of the visible area. Returns true if the direction has changed.
bool BounceAtViewEdge(Object& object);
// Makes an object bounce before it reaches a wall at the edge of the field.
void BounceAtFieldEdge(Object& object);
// Releases an object after `delay` seconds. The object shrinks shortly before, so that it does not vanish suddenly.
void ShrinkAndReturnToPool(Object& object, float delay);
// Keeps an object at the position of a target until the target is released or inactive.
Tween FollowObject(Object& object, Object& target);
