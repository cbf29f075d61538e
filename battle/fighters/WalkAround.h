#pragma once
#include "engine/base/Geometry.h"

// Returns the direction in which a hero walks who wants to walk in `direction`. Trees, fences and other
// objects do not stop the hero, but lead it around them. Only the edges of the field stop it.
Direction GetDirectionAroundObstacles(Point position, Direction direction, float bodyRadius);
