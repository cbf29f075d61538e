// Benchmarks of campaign battles with many enemies.
#include <unistd.h>

#include <fstream>

#include "app/workshop/FrameTime.h"
#include "app/workshop/TestBattle.h"
#include "engine/base/Bench.h"
#include "engine/base/Time.h"

namespace {
// Starts a battle with `enemyCount` enemies and waits until they crowd around the hero.
void StartCrowd(int enemyCount) {
    StartCrowdedTestBattle(enemyCount);
    SimulateSteps(2 * Time::StepsPerSecond);
}

// Returns the average duration of a step with `enemyCount` enemies, in milliseconds.
double MeasureStep(int enemyCount) {
    StartCrowd(enemyCount);
    constexpr int stepCount = 300;
    return MeasureCpuMilliseconds([] { SimulateSteps(stepCount); }) / stepCount;
}
const Benchmark crowd("a step with 300 enemies, 100 shots and 300 orbs", .3, "ms", [] { return MeasureStep(300); });
const Benchmark swarm("a step with 1000 enemies, 333 shots and 1000 orbs", 1.3, "ms", [] { return MeasureStep(1000); });
const Benchmark frame("a frame with 300 enemies, 100 shots and 300 orbs", 12, "ms", [] {
    StartCrowd(300);
    return MeasureMedianFrameTime();
});

double GetMemoryInMegabytes() {
    long totalPages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> totalPages >> residentPages;
    constexpr double bytesPerMegabyte = 1e6;
    return double(residentPages) * double(sysconf(_SC_PAGESIZE)) / bytesPerMegabyte;
}

double MeasureCrowdMemory() {
    StartCrowdedTestBattle(300);
    SimulateSteps(10 * Time::StepsPerSecond);
    return GetMemoryInMegabytes();
}
const Benchmark memory("memory with 300 enemies, 100 shots and 300 orbs", 250, "MB", MeasureCrowdMemory);
const Benchmark memoryGrowth("growth of this memory in ten minutes", 2, "MB", [] {
    const double initialMemory = MeasureCrowdMemory();
    SimulateSteps(600 * Time::StepsPerSecond);
    return GetMemoryInMegabytes() - initialMemory;
});
}  // namespace
