#include "app/workshop/scripts/ResourceUse.h"

#include <malloc.h>

#include <cmath>
#include <ctime>

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"

namespace {
// Returns the processor time of a step. Simulates a second several times and uses the fastest attempt, because other
// programs can only slow the game down.
double MeasureStepMicroseconds() {
    constexpr int attempts = 20;
    constexpr double microsecondsPerClockTick = 1e6 / CLOCKS_PER_SEC;
    clock_t fewestClockTicks = std::numeric_limits<clock_t>::max();
    for (int i = 0; i < attempts; i++) {
        const clock_t begin = clock();
        RunGameQuietly(/*seconds=*/1);
        fewestClockTicks = std::min(fewestClockTicks, clock() - begin);
    }
    return double(fewestClockTicks) * microsecondsPerClockTick / Time::StepsPerSecond;
}
}  // namespace

void RunGameQuietly(double seconds) {
    const long stepCount = std::lround(seconds * Time::StepsPerSecond);
    for (long step = 0; step < stepCount; step++) App::RunMainLoopStep();
}

double GetUsedMemory() {
    const struct mallinfo2 memory = mallinfo2();
    return double(memory.uordblks + memory.hblkhd) / 1e3;
}

ResourceUse MeasureResources() {
    ResourceUse resources;
    // Must be measured before the first frame, because the memory use of the graphics driver varies.
    resources.UsedMemory = GetUsedMemory();
    resources.StepMicroseconds = MeasureStepMicroseconds();
    App::DrawFrame();
    resources.VertexCount = Renderer::GetVertexCount();
    return resources;
}
