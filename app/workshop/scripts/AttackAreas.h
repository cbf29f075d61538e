#pragma once
#include <vector>

#include "engine/physics/Physics.h"

// Returns the areas of all current and announced attacks of enemies, except for melee attacks.
std::vector<Shape> FindAttackAreas();
