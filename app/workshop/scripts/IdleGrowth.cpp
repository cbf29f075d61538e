#include "app/workshop/scripts/IdleGrowth.h"

#include <fmt/format.h>
#include <malloc.h>

#include <ctime>
#include <sstream>

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/VisibilityTracker.h"
#include "engine/script/Copy.h"

namespace {
constexpr double Second = 1, Minute = 60;
constexpr int IdleMinutes = 60;
constexpr double MaxMemoryGrowth = 50;  // maximum memory growth that is not reported, in kilobytes

struct Cost {
    double Step = 0;        // processor time of a step, in microseconds
    double Frame = 0;       // number of vertices in a frame
    double UsedMemory = 0;  // in kilobytes
};

// Runs the game without Script::SimulateGame(), which records all events and would itself increase the memory use.
void RunGame(double seconds) {
    for (long steps = std::lround(seconds * Time::StepsPerSecond); steps > 0; steps--) App::RunMainLoopStep();
}

// Returns the processor time of a step, in microseconds. Measures several seconds and returns the fastest result,
// because other programs can only slow a step down.
double MeasureStep() {
    constexpr int attempts = 20;
    clock_t fastest = std::numeric_limits<clock_t>::max();
    for (int i = 0; i < attempts; i++) {
        clock_t begin = clock();
        RunGame(Second);
        fastest = std::min(fastest, clock() - begin);
    }
    return double(fastest) * 1e6 / CLOCKS_PER_SEC / Time::StepsPerSecond;
}

double GetUsedMemory() {
    struct mallinfo2 memory = mallinfo2();
    return double(memory.uordblks + memory.hblkhd) / 1e3;
}

// Runs the game for `minutes` minutes. Stops early if the memory use grows, because a memory leak can make the game
// slower and slower.
void RunUntilMemoryGrows(int minutes) {
    double before = GetUsedMemory();
    for (int i = 0; i < minutes && GetUsedMemory() <= before + MaxMemoryGrowth; i++) RunGame(Minute);
}

// Returns the processor time and memory use after `minutes` idle minutes. Measures in a forked process, so that results
// for different durations are comparable.
Cost MeasureAfter(int minutes) {
    std::istringstream result(Script::RunInFork([minutes] {
        RunUntilMemoryGrows(minutes);
        // Must be measured before the first frame, because the memory use of the graphics driver varies.
        double memory = GetUsedMemory();
        double step = MeasureStep();
        App::DrawFrame();
        return fmt::format("{} {} {}", step, Renderer::GetVertexCount(), memory);
    }));
    Cost cost;
    result >> cost.Step >> cost.Frame >> cost.UsedMemory;
    return cost;
}

std::string FindGrowth() {
    constexpr double maxStepFactor = 2, maxFrameFactor = 1.1;
    Cost later = MeasureAfter(IdleMinutes), now = MeasureAfter(0);
    std::string growth;
    if (later.Step > now.Step * maxStepFactor)
        growth += fmt::format(", a step takes {:.1f} µs instead of {:.1f}", later.Step, now.Step);
    if (later.Frame > now.Frame * maxFrameFactor)
        growth += fmt::format(", a frame has {} vertices instead of {}", later.Frame, now.Frame);
    if (later.UsedMemory > now.UsedMemory + MaxMemoryGrowth)
        growth += fmt::format(", the memory has grown by {:.0f} KB", later.UsedMemory - now.UsedMemory);
    return growth;
}

// In a battle, waits until the hero has lost or the player has to choose a card. Waits for ten minutes at most.
void WaitForIdleState() {
    constexpr int maxMinutes = 10;
    RunGame(Minute);
    for (int i = 1; i < maxMinutes && Time::Delta() > 0; i++) RunGame(Minute);
}
}  // namespace

std::string FindLeaksWhileIdle() {
    return Script::RunInFork([] {
        constexpr int attempts = 3;  // other programs can make a single measurement slow
        Hold pausedTracking = VisibilityTracker::PauseTracking();
        Renderer::SetOffscreenSize(270, 480);  // small frames render faster
        WaitForIdleState();
        std::string growth = FindGrowth();
        for (int attempt = 1; attempt < attempts && !growth.empty(); attempt++) growth = FindGrowth();
        return growth;
    });
}
