#pragma once
#include "engine/base/Geometry.h"

class Player;

// Returns the best direction for the hero: towards the next target, and around enemies and attacks. Prefers directions
// close to `currentDirection`.
Direction ChooseMoveDirection(const Player& player, Direction currentDirection);
