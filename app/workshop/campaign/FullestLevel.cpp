// Benchmarks of the campaign's level with the most enemies.
#include <algorithm>
#include <stdexcept>

#include "app/workshop/campaign/Trial.h"
#include "engine/base/Bench.h"
#include "framework/Constant.h"

namespace {
// Plays the last zone and returns its level with the most enemies.
LevelReport MeasureFullestLevel(bool rendersFrames) {
    auto levels = Trial{.Zone = Constant::MaxZone - 1, .RendersFrames = rendersFrames}.Run();
    if (levels.empty()) throw std::runtime_error("the last zone cannot be played");
    return std::ranges::max(levels, {}, &LevelReport::PeakAlive);
}

const Benchmark step("999 of 1,000 steps in the fullest level", 4, "ms",
                     [] { return MeasureFullestLevel(false).StepPercentile999; });
const Benchmark slowest("the slowest step in the fullest level", 8, "ms",
                        [] { return MeasureFullestLevel(false).SlowestStep; });
const Benchmark frame("a frame of the fullest level", 12, "ms", [] { return MeasureFullestLevel(true).MedianFrame; });
}  // namespace
