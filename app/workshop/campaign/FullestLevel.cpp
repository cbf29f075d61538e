// Benchmarks of the campaign's level with the most enemies.
#include <algorithm>
#include <stdexcept>

#include "app/workshop/campaign/Trial.h"
#include "engine/base/Bench.h"
#include "framework/Constant.h"

namespace {
// Plays the last zone and returns its level with the most enemies.
LevelReport Fullest(bool draws) {
    auto levels = Trial{.Zone = Constant::MaxZone - 1, .RendersFrames = draws}.Run();
    if (levels.empty()) throw std::runtime_error("the last zone cannot be played");
    return std::ranges::max(levels, {}, &LevelReport::PeakAlive);
}

const Benchmark step("999 of 1,000 steps in the fullest level", 4, "ms", [] { return Fullest(false).UsualStep; });
const Benchmark slowest("the slowest step in the fullest level", 8, "ms", [] { return Fullest(false).SlowestStep; });
const Benchmark picture("a picture of the fullest level", 12, "ms", [] { return Fullest(true).Picture; });
}  // namespace
