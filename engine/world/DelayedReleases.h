#pragma once
#include "engine/world/Object.h"

// Objects that will return to the pool later. Used only by the Pool, whose Update() releases them.
namespace DelayedReleases {
// Releases the object after `delay` seconds of game time, unless it is released or destroyed before.
void Add(Object& object, float delay);
}  // namespace DelayedReleases
