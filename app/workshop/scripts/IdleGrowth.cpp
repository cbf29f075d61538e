// Finds resources that grow while nobody touches the game, such as memory. Compares the game after an idle hour with
// the game before it. Reports growth only if three comparisons in a row find some.
#include "app/workshop/scripts/IdleGrowth.h"

#include <fmt/format.h>

#include "app/workshop/scripts/ComputeInFork.h"
#include "app/workshop/scripts/ResourceUse.h"
#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/VisibilityTracker.h"

namespace {
constexpr double Minute = 60;           // seconds
constexpr double MaxMemoryGrowth = 50;  // kilobytes per hour; less than that is no leak

// Lets the game idle for this time. Stops early if the memory use grows, because a memory leak can make the game slower
// and slower.
void Idle(int hours) {
    constexpr int minutesPerHour = 60;
    const double maxMemory = GetUsedMemory() + hours * MaxMemoryGrowth;
    for (int i = 0; i < hours * minutesPerHour && GetUsedMemory() <= maxMemory; i++) RunGameQuietly(Minute);
}

// Returns the resources that the game uses after idling for this time. Measures in a forked process, so that results
// for different durations are comparable.
ResourceUse MeasureResourcesAfterIdling(int hours) {
    return ComputeInFork([hours] {
        Idle(hours);
        return MeasureResources();
    });
}

// Whether the memory has grown by more than the allowed amount per hour.
bool HasMemoryGrown(const ResourceUse& beforeIdling, const ResourceUse& afterIdling, int hours) {
    return afterIdling.UsedMemory > beforeIdling.UsedMemory + hours * MaxMemoryGrowth;
}

// The following functions check whether the use of a resource has grown in an idle hour. They return a description of
// the growth, or an empty text if there is none or only a little.

std::string CheckTimeGrowth(const ResourceUse& before, const ResourceUse& after) {
    constexpr double maxFactor = 2;
    if (after.StepMicroseconds <= before.StepMicroseconds * maxFactor) return "";
    return fmt::format("a step takes {:.1f} µs instead of {:.1f}", after.StepMicroseconds, before.StepMicroseconds);
}

std::string CheckVertexGrowth(const ResourceUse& before, const ResourceUse& after) {
    constexpr double maxFactor = 1.1;
    if (after.VertexCount <= before.VertexCount * maxFactor) return "";
    return fmt::format("a frame has {} vertices instead of {}", after.VertexCount, before.VertexCount);
}

std::string CheckMemoryGrowth(const ResourceUse& before, const ResourceUse& after) {
    if (!HasMemoryGrown(before, after, 1)) return "";
    // Growing once is no leak, because templates and pictures are loaded at their first use. So measures a longer time.
    constexpr int longTime = 3;  // hours
    const ResourceUse afterLongTime = MeasureResourcesAfterIdling(longTime);
    if (!HasMemoryGrown(before, afterLongTime, longTime)) return "";
    return fmt::format("the memory has grown by {:.0f} KB", after.UsedMemory - before.UsedMemory);
}

std::string FindGrowthWhileIdle() {
    const ResourceUse before = MeasureResourcesAfterIdling(0), after = MeasureResourcesAfterIdling(1);
    std::vector<std::string> growth{CheckTimeGrowth(before, after), CheckVertexGrowth(before, after),
                                    CheckMemoryGrowth(before, after)};
    std::erase(growth, "");
    return fmt::format("{}", fmt::join(growth, ", "));
}

// In a battle, waits until the hero has lost or the player has to choose a card. Waits for ten minutes at most.
void WaitForIdleState() {
    constexpr int maxMinutes = 10;
    RunGameQuietly(Minute);
    auto isPaused = [] { return Time::Delta() == 0; };
    for (int i = 1; i < maxMinutes && !isPaused(); i++) RunGameQuietly(Minute);
}

// Measures several times, because other programs can make a single measurement slow. Returns an empty string as soon as
// a measurement finds no growth, and otherwise the last result.
std::string FindRepeatedGrowth() {
    constexpr int attempts = 3;
    std::string growth = FindGrowthWhileIdle();
    for (int attempt = 1; attempt < attempts && !growth.empty(); attempt++) growth = FindGrowthWhileIdle();
    return growth;
}
}  // namespace

std::string DescribeLeaksInIdleGame() {
    return Script::RunInFork([] {
        const ScopedHold pausedTracking = VisibilityTracker::PauseTracking();
        Renderer::SetOffscreenSize(270, 480);  // small frames render faster
        WaitForIdleState();
        return FindRepeatedGrowth();
    });
}
