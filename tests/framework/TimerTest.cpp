#include "framework/Timer.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"

namespace {
void Pass(double seconds) {
    for (long steps = std::lround(seconds * 60); steps > 0; steps--) StepWorld();
}
}  // namespace

TEST(Timer, ADelayedCallIsOneOfItsKey) {
    std::string heard;
    InvokeKey key;
    key.Register([&] { heard += 'a'; }, 1);
    key.Register([&] { heard += 'b'; }, .5f);
    key.Register([&] { heard += 'c'; }, -1);
    EXPECT_EQ(heard, "c");
    EXPECT_TRUE(key.IsRunning());
    Pass(1.1);
    EXPECT_EQ(heard, "cb");
    EXPECT_FALSE(key.IsRunning());

    key.Register(nullptr, .5f);
    EXPECT_TRUE(key.IsRunning()) << "a plain cooldown";
    Pass(.6);
    EXPECT_FALSE(key.IsRunning());
    {
        InvokeKey gone;
        gone.Register([&] { heard += 'x'; }, .1f);
    }
    Pass(.2);
    EXPECT_EQ(heard, "cb");
}
