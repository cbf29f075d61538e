#pragma once
#include "engine/base/Geometry.h"

// Returns the direction in which a hero walks who wants to walk in `direction`. Trees, fences and other single
// objects do not stop the hero, but lead it around them. Walls do stop it.
Direction GetDirectionAroundObstacles(Point position, Direction direction, float bodyRadius);
