#pragma once
#include <cstdint>

// The table `crowds` contains the number of players with each score, and with a score in each range of this width. So
// the server can compute a rank from a few rows. The width must not change, because existing databases contain the
// ranges.
constexpr int64_t ScoreRangeWidth = 1000;
