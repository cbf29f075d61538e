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
constexpr int MinutesLeftAlone = 60;
constexpr double MostMemory = 50;  // tolerated growth in kilobytes

struct Cost {
    double Step = 0;     // processor time in microseconds
    double Picture = 0;  // number of vertices
    double Memory = 0;   // in kilobytes
};

// Runs the game without Script::RunFor, which records all events and would increase the memory use itself.
void Pass(double seconds) {
    for (long steps = std::lround(seconds * Time::StepsPerSecond); steps > 0; steps--) App::RunStep();
}

// Returns the processor time of a step in microseconds. Uses the fastest of several seconds, because other programs can
// only make a step slower.
double CostOfStep() {
    constexpr int tries = 20;
    clock_t least = std::numeric_limits<clock_t>::max();
    for (int i = 0; i < tries; i++) {
        clock_t begin = clock();
        Pass(Second);
        least = std::min(least, clock() - begin);
    }
    return double(least) * 1e6 / CLOCKS_PER_SEC / Time::StepsPerSecond;
}

double Memory() {
    struct mallinfo2 memory = mallinfo2();
    return double(memory.uordblks + memory.hblkhd) / 1e3;
}

// Runs the game for `minutes` minutes. Stops early if the memory grows, because a leak can make each minute slower than
// the last.
void PassUntilItGrows(int minutes) {
    double before = Memory();
    for (int i = 0; i < minutes && Memory() <= before + MostMemory; i++) Pass(Minute);
}

// Returns the costs after `minutes` idle minutes. Measures in a forked process, so that results for different durations
// are comparable.
Cost CostAfter(int minutes) {
    std::istringstream told(Script::RunInFork([minutes] {
        PassUntilItGrows(minutes);
        double memory =
            Memory();  // measured before the first frame, because the memory use of the graphics driver varies
        double step = CostOfStep();
        App::DrawFrame();
        return fmt::format("{} {} {}", step, Renderer::GetVertexCount(), memory);
    }));
    Cost cost;
    told >> cost.Step >> cost.Picture >> cost.Memory;
    return cost;
}

std::string DearerLater() {
    constexpr double mostTimesStep = 2, mostTimesPicture = 1.1;
    Cost later = CostAfter(MinutesLeftAlone), now = CostAfter(0);
    std::string dearer;
    if (later.Step > now.Step * mostTimesStep)
        dearer += fmt::format(", a step takes {:.1f} µs in place of {:.1f}", later.Step, now.Step);
    if (later.Picture > now.Picture * mostTimesPicture)
        dearer += fmt::format(", a picture has {} corners in place of {}", later.Picture, now.Picture);
    if (later.Memory > now.Memory + MostMemory)
        dearer += fmt::format(", {:.0f} KB more are in use", later.Memory - now.Memory);
    return dearer;
}

// Waits until the battle is lost or paused for a card.
void ComeToRest() {
    constexpr int longestFight = 10;  // in minutes
    Pass(Minute);
    for (int i = 1; i < longestFight && Time::Delta() > 0; i++) Pass(Minute);
}
}  // namespace

std::string FindGrowthWhileIdle() {
    return Script::RunInFork([] {
        constexpr int looks = 3;  // repeated, because other programs can make a single measurement slow
        Hold noFinger = VisibilityTracker::PauseTracking();
        Renderer::SetOffscreenSize(270, 480);  // small frames render faster
        ComeToRest();
        std::string dearer = DearerLater();
        for (int look = 1; look < looks && !dearer.empty(); look++) dearer = DearerLater();
        return dearer;
    });
}
