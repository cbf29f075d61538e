#pragma once
#include <string>

#include "engine/base/Geometry.h"

constexpr double RapidTapDuration = 15;

// What somebody spends, beside what he began with, who taps on and on in one place for so long because he wants to
// hurry, perhaps with another thumb elsewhere too: nobody can have meant that. `costsLater`: what his first tap alone
// still costs him meanwhile. That he pays once.
std::string FindSpendingByRapidTaps(Point position, bool withTwoThumbs, std::string expectedLaterSpending);
