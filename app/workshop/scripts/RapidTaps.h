#pragma once
#include <string>

#include "engine/base/Geometry.h"

constexpr double RapidTapDuration = 15;

// Taps repeatedly at `position`, like an impatient player. Returns a description of everything that the player spends
// by mistake, because another panel has opened in the meantime. Ignores `expectedLaterSpending` once, which is what a
// single tap spends after a delay.
std::string FindSpendingByRapidTaps(Point position, bool withTwoThumbs, std::string expectedLaterSpending);
