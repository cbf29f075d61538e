#pragma once
#include <string>

#include "engine/base/Geometry.h"

constexpr double RapidTapDuration = 15;

// Taps repeatedly at `position` for `RapidTapDuration` seconds, like an impatient player. Returns a description of
// anything spent after another panel has opened, because the player cannot have intended that. `expectedLaterSpending`
// is what the first tap alone spends with a delay; it is allowed once.
std::string FindSpendingByRapidTaps(Point position, bool withTwoThumbs, std::string expectedLaterSpending);
