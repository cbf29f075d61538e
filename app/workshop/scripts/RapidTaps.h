#pragma once
#include <string>

#include "engine/base/Geometry.h"

constexpr double RapidTapDuration = 15;

// Taps repeatedly at `position` for `RapidTapDuration` seconds, like an impatient player.
// Returns a description of everything that the taps spend after another panel has opened, because the player cannot
// have intended that. Ignores `expectedLaterSpending` once, which is what a single tap spends after a delay.
std::string FindSpendingByRapidTaps(Point position, bool withTwoThumbs, std::string expectedLaterSpending);
