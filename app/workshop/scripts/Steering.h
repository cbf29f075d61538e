#pragma once
#include "engine/base/Geometry.h"

class Player;

// The way that leads best to what a fair player wants without running into anybody, rather on than back. `before` is
// the way that he goes just now.
Direction GetBestDirection(const Player& player, Direction currentDirection);
