// Benchmarks of the campaign level with the most enemies.
#include <algorithm>
#include <stdexcept>

#include "app/workshop/campaign/CampaignTrial.h"
#include "engine/base/Bench.h"
#include "framework/Constant.h"

namespace {
enum class Rendering { Off, On };

// Plays the last zone and returns the report of the level with the most enemies.
LevelReport MeasureFullestLevel(Rendering rendering) {
    auto levels = CampaignTrial{.Zone = Constant::MaxZone - 1, .RendersFrames = rendering == Rendering::On}.Run();
    if (levels.empty()) throw std::runtime_error("the last zone cannot be played");
    return std::ranges::max(levels, {}, &LevelReport::PeakEnemyCount);
}

const Benchmark step("999 of 1,000 steps in the fullest level", 4, "ms",
                     [] { return MeasureFullestLevel(Rendering::Off).Percentile999StepMilliseconds; });
const Benchmark slowest("the slowest step in the fullest level", 8, "ms",
                        [] { return MeasureFullestLevel(Rendering::Off).SlowestStepMilliseconds; });
const Benchmark frame("a frame of the fullest level", 12, "ms",
                      [] { return MeasureFullestLevel(Rendering::On).MedianFrameMilliseconds; });
}  // namespace
