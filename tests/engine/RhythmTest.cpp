#include "engine/FramePacer.h"

#include <gtest/gtest.h>

namespace {
struct Machine {
    const char* Name;
    double StepSeconds, PictureSeconds;
    int LeastSteps, LeastPictures;  // in ten seconds
};

constexpr Machine machines[] = {{"fast", .002, .004, 599, 599},
                                {"busy", .012, .008, 590, 100},
                                {"slow in its pictures", .002, .09, 590, 90},
                                {"too slow for the game", .016, .02, 450, 90},
                                {"far too slow", .05, .05, 100, 50}};
}  // namespace

TEST(Rhythm, EveryMachineShowsPicturesAndTheGameOnlySlowsDownWhereItMust) {
    for (auto& machine : machines) {
        SCOPED_TRACE(machine.Name);
        FramePacer rhythm;
        constexpr double begin = 1000, end = begin + 10;
        int steps = 0, pictures = 0;
        for (double now = begin; now < end; steps++) {
            now += rhythm.ScheduleNextStep(now) + machine.StepSeconds;
            if (!rhythm.ShouldDrawFrame(now)) continue;
            now += machine.PictureSeconds;
            pictures++;
        }
        EXPECT_GE(steps, machine.LeastSteps);
        EXPECT_GE(pictures, machine.LeastPictures);
    }
}

TEST(Rhythm, OnlyAMachineThatHasSleptLeavesSuchAGap) {
    FramePacer rhythm;
    constexpr double begin = 1000, hiccup = 2, night = 8 * 3600;
    rhythm.ScheduleNextStep(begin);
    EXPECT_FALSE(rhythm.WasSuspended());
    rhythm.ScheduleNextStep(begin + hiccup);
    EXPECT_FALSE(rhythm.WasSuspended());
    rhythm.ScheduleNextStep(begin + hiccup + night);
    EXPECT_TRUE(rhythm.WasSuspended());
    rhythm.ScheduleNextStep(begin + hiccup + night);
    EXPECT_FALSE(rhythm.WasSuspended());
}
