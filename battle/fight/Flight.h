#pragma once
#include "engine/world/Tween.h"

// How shots, effects and pick-ups move. A routine may wait for any of them; each ends with its object's life, and
// stands while the game stands.

// Straight ahead, the way the object is turned, until it is stopped.
Tween FlyAhead(Object& o, float speed);
// To a place, turned towards it.
Tween FlyTo(Object& o, Point world, float speed);
// After another object, turned towards it, until it is reached or gone.
Tween FlyAfter(Object& o, Object& target, float speed);
// Through all that is seen, from the left to the right or back, so high above the middle.
Tween CrossView(Object& o, float height, float seconds, bool back = false);
// Turns it back if it is about to leave what is seen, and tells whether it did.
bool BounceInView(Object& o);
// Is gone after so many seconds. It shrinks just before, so that nothing large vanishes from one moment to the next.
void EbbAway(Object& o, float seconds);
// Stays where another object is, until that is gone or switched off.
Tween GoWith(Object& o, Object& other);
