/*
 * Simulates game loops with an artificial clock, so no test really waits. Each round adds the
 * delay that the pacer asks for and the duration of a step, and then draws only if the pacer
 * allows it.
 */
#include "engine/FramePacer.h"

#include <gtest/gtest.h>

namespace {
struct Machine {
    const char* Name;
    double StepSeconds, DrawSeconds;
    int MinSteps, MinFrames;  // minimum numbers within ten seconds
};

// The minimums leave little slack: for "slow in its frames", 590 steps take 1.18 s and 90 frames
// 8.1 s of the ten seconds.
constexpr Machine machines[] = {{"fast", .002, .004, 599, 599},
                                {"busy", .012, .008, 590, 100},
                                {"slow in its frames", .002, .09, 590, 90},
                                {"too slow for the game", .016, .02, 450, 90},
                                {"far too slow", .05, .05, 100, 50}};
}  // namespace

TEST(FramePacerTest, DrawsFramesAndSlowsDownOnlyOnSlowMachines) {
    for (auto& machine : machines) {
        SCOPED_TRACE(machine.Name);
        FramePacer pacer;
        constexpr double begin = 1000, end = begin + 10;
        int steps = 0, frames = 0;
        // The body advances the time. The step is counted in the loop header so that rounds
        // without a frame count too.
        for (double now = begin; now < end; steps++) {
            now += pacer.ScheduleStepAndGetDelay(now) + machine.StepSeconds;
            if (!pacer.ShouldDrawFrame(now)) continue;
            now += machine.DrawSeconds;
            frames++;
        }
        EXPECT_GE(steps, machine.MinSteps);
        EXPECT_GE(frames, machine.MinFrames);
    }
}

TEST(FramePacerTest, DetectsThatTheDeviceWasSuspended) {
    FramePacer pacer;
    constexpr double begin = 1000, shortDelay = 2, eightHours = 8 * 3600;
    pacer.ScheduleStepAndGetDelay(begin);
    EXPECT_FALSE(pacer.WasSuspended());
    pacer.ScheduleStepAndGetDelay(begin + shortDelay);
    EXPECT_FALSE(pacer.WasSuspended());
    pacer.ScheduleStepAndGetDelay(begin + shortDelay + eightHours);
    EXPECT_TRUE(pacer.WasSuspended());
    // The flag describes the latest call only, so a call without a gap clears it.
    pacer.ScheduleStepAndGetDelay(begin + shortDelay + eightHours);
    EXPECT_FALSE(pacer.WasSuspended());
}
