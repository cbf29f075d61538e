/*
 * Checks delayed calls of an InvokeKey by stepping the world, 60 steps to a second.
 */
#include "framework/Timer.h"

#include <gtest/gtest.h>

#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"

namespace {
void AdvanceTime(double seconds) {
    for (long steps = std::lround(seconds * 60); steps > 0; steps--) StepWorld();
}
}  // namespace

TEST(Timer, InvokeKeyIsRunningUntilItsLatestDelayedCall) {
    std::string calls;
    InvokeKey key;
    key.Register([&] { calls += 'a'; }, 1);
    key.Register([&] { calls += 'b'; }, .5f);
    // Registering b has replaced the pending a. A negative delay calls c at once and leaves b
    // pending, hence "cb" later.
    key.Register([&] { calls += 'c'; }, -1);
    EXPECT_EQ(calls, "c");
    EXPECT_TRUE(key.IsRunning());
    AdvanceTime(1.1);
    EXPECT_EQ(calls, "cb");
    EXPECT_FALSE(key.IsRunning());

    key.Register(nullptr, .5f);
    EXPECT_TRUE(key.IsRunning()) << "a cooldown without a callback";
    AdvanceTime(.6);
    EXPECT_FALSE(key.IsRunning());
    {
        InvokeKey destroyedKey;
        // The key is destroyed before its delay ends, which has to cancel the call.
        destroyedKey.Register([&] { calls += 'x'; }, .1f);
    }
    AdvanceTime(.2);
    EXPECT_EQ(calls, "cb");
}
