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
constexpr double MostMemory = 50;  // kilobytes more

struct Cost {
    double Step = 0;     // microseconds of the processor
    double Picture = 0;  // corners drawn
    double Memory = 0;   // kilobytes
};

// Script::RunFor would keep a diary of all events, which grows.
void Pass(double seconds) {
    for (long steps = std::lround(seconds * Time::StepsPerSecond); steps > 0; steps--) App::RunStep();
}

// By the quickest of some seconds: what else the machine does only ever adds to it.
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

// What piles up makes each minute longer than the last: an hour of it would never end.
void PassUntilItGrows(int minutes) {
    double before = Memory();
    for (int i = 0; i < minutes && Memory() <= before + MostMemory; i++) Pass(Minute);
}

// In a copy, so that now and later are measured alike, and one right after the other.
Cost CostAfter(int minutes) {
    std::istringstream told(Script::RunInFork([minutes] {
        PassUntilItGrows(minutes);
        double memory = Memory();  // before the first picture, whose driver takes now more, now less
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

// A fight goes on until it is lost, or waits for a card.
void ComeToRest() {
    constexpr int longestFight = 10;  // minutes
    Pass(Minute);
    for (int i = 1; i < longestFight && Time::Delta() > 0; i++) Pass(Minute);
}
}  // namespace

std::string FindGrowthWhileIdle() {
    return Script::RunInFork([] {
        constexpr int looks = 3;  // a busy machine makes a step dear once, but not each time
        Hold noFinger = VisibilityTracker::PauseTracking();
        Renderer::SetOffscreenSize(270, 480);  // small pictures are soon made
        ComeToRest();
        std::string dearer = DearerLater();
        for (int look = 1; look < looks && !dearer.empty(); look++) dearer = DearerLater();
        return dearer;
    });
}
