#pragma once
#include "engine/world/Tween.h"

// How shots, effects and pick-ups move. A routine may wait for any of them; each ends with its object's life, and
// stands while the game stands.

// Straight ahead, the way the object is turned, until it is stopped.
Tween FlyForward(Object& object, float speed);
// To a place, turned towards it.
Tween FlyToPosition(Object& object, Point target, float speed);
// After another object, turned towards it, until it is reached or gone.
Tween FlyAfterObject(Object& object, Object& target, float speed);
// Through all that is seen, from the left to the right or back, so high above the middle.
Tween FlyAcrossView(Object& object, float height, float duration, bool toLeft = false);
// Turns it back if it is about to leave what is seen, and tells whether it did.
bool BounceAtViewEdge(Object& object);
// Is gone after so many seconds. It shrinks just before, so that nothing large vanishes from one moment to the next.
void ShrinkAndRelease(Object& object, float delay);
// Stays where another object is, until that is gone or switched off.
Tween FollowObject(Object& object, Object& target);
