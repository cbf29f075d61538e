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

TEST(Timer, TicksOfOneDelayShareTheirMoments) {
    std::string heard;
    TickData a(.45f), b(.45f), slow(1.5f);
    a.Action = [&] { heard += 'a'; };
    b.Action = [&] { heard += 'b'; };
    slow.Action = [&] { heard += 's'; };
    a.Register();
    slow.Register();
    EXPECT_EQ(heard, "a") << "up to a second of delay the first time is at once";
    Pass(.3);
    b.Register();
    EXPECT_EQ(heard, "ab");
    Pass(.2);
    EXPECT_EQ(heard, "abab") << "b has joined a";
    a.Register();
    Pass(.45);
    EXPECT_EQ(heard, "abababa") << "registered anew it comes last, and once";
    b.UnRegister();
    Pass(.6);
    EXPECT_EQ(heard, "abababaas");
}

TEST(Timer, MembersMayEndEachOtherAndFail) {
    int first = 0, second = 0, third = 0;
    TickData a(.5f), b(.5f), c(.5f);
    a.Action = [&] {
        if (++first == 2) b.UnRegister();
    };
    b.Action = [&] { second++; };
    c.Action = [&] {
        if (++third > 1) throw std::runtime_error("a test");
    };
    for (TickData* t : {&a, &b, &c}) t->Register();
    Pass(1.6);
    EXPECT_EQ(first, 4);
    EXPECT_EQ(second, 1) << "ended before its turn came";
    EXPECT_EQ(third, 4);
    a.UnRegister();
    c.UnRegister();
    EXPECT_FALSE(a.IsRunning());
}

TEST(Timer, TheGameStandsStillButNotRealTime) {
    int game = 0, steps = 0, real = 0;
    TickData a(.5f), b(0), c(.5f, Segment::Real);
    a.Action = [&] { game++; };
    b.Action = [&] { steps++; };
    c.Action = [&] { real++; };
    for (TickData* t : {&a, &b, &c}) t->Register();
    Hold stop = Time::Stop();
    Pass(1.1);
    EXPECT_EQ(game, 1);
    EXPECT_EQ(steps, 67);
    EXPECT_EQ(real, 3);
}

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

TEST(Timer, AThrottleDropsWhatIsOver) {
    IntervalUpdate<int> throttle;
    std::string fired;
    for (int i = 0; i < 6; i++) fired += throttle.OnUpdate(1 / 60.f) ? '1' : '0';
    EXPECT_EQ(fired, "010101");
}
