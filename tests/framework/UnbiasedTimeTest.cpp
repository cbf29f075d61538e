#include "framework/UnbiasedTime.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

namespace {
constexpr double Hour = 3600;

DateTime Truth() { return *Clock::Simulated(); }

// Who plays on a device takes the day's present whenever there is one.
class UnbiasedTimeTest : public testing::Test {
protected:
    UnbiasedTimeTest() { Begin(); }
    ~UnbiasedTimeTest() { Preferences::Close(); }

    // The game comes to a device that nobody has ever told the time.
    void Begin() {
        Preferences::Close();
        Clock::Simulate(DateTime(2026, 3, 1, 8));
        last = {};
        presents = 0;
    }
    void Play(bool isOnline) {
        if (isOnline) UnbiasedTime::Correct(Truth());
        UnbiasedTime::KeepPossible({last});
        if (!UnbiasedTime::HasNewDay(last)) return;
        last = UnbiasedTime::UtcNow();
        UnbiasedTime::Remember();
        presents++;
    }
    // How many hours he waits for the next one, with a connection.
    int WaitForNext() {
        int hours = 0;
        for (const int before = presents; presents == before; Play(true), hours++) Clock::Pass(Hour);
        return hours;
    }

    DateTime last;
    int presents = 0;
};
}  // namespace

TEST_F(UnbiasedTimeTest, WhileTheDeviceWasOffItsClockCountsByHowFarItHasGoneOn) {
    struct Case {
        const char* What;
        double Ahead, Turned, Counts;  // hours: as the game last ran, while the device was off, and what is believed
    };
    for (const Case& c : {Case{"right", 0, 0, 3}, Case{"left a day ahead", 25, 0, 3}, Case{"left behind", -500, 0, 3},
                          Case{"turned ahead", 0, 9, 12}, Case{"turned far ahead", 0, 500, 24},
                          Case{"turned back", 0, -500, 0}, Case{"turned back to the truth", 25, -25, 0}}) {
        Begin();
        Clock::TurnDevice(c.Ahead * Hour);
        UnbiasedTime::Correct(Truth());
        const DateTime left = UnbiasedTime::UtcNow();
        Clock::Pass(3 * Hour);
        Clock::TurnDevice(c.Turned * Hour);
        Clock::Reboot();
        EXPECT_EQ((UnbiasedTime::UtcNow() - left).TotalHours(), c.Counts) << c.What;
    }
}

// He turns it ahead and back, with and without a restart, online and offline. Whatever comes too early does not come
// again.
TEST_F(UnbiasedTimeTest, HoweverTheClockIsTurnedNoDayGivesTwice) {
    for (int player = 0; player < 500; player++) {
        SCOPED_TRACE(player);
        std::mt19937 chance(player);
        auto draw = [&chance](int below) { return int(chance() % below); };
        Begin();
        const DateTime began = Truth();
        Play(true);
        for (int i = 0; i < 12; i++) {
            Clock::Pass(draw(30) * Hour);
            if (draw(2)) Clock::TurnDevice((draw(9) - 3) * 12 * Hour);
            if (draw(2)) Clock::Reboot();
            Play(draw(4) == 0);
        }
        Play(true);
        WaitForNext();
        ASSERT_LE(presents - 1, (Truth() - began).TotalHours() / 24);
    }
}

TEST_F(UnbiasedTimeTest, AClockThatWasWrongFromTheBeginningKeepsNobodyWaiting) {
    for (int days : {-400, -3, 0, 3, 400}) {
        Begin();
        Clock::TurnDevice(days * 24 * Hour);
        for (int visit = 0; visit < 6; visit++) {
            Play(false);
            Clock::Pass(13 * Hour);
            Clock::Reboot();
        }
        EXPECT_EQ(presents, 3);
        Play(true);
        EXPECT_LE(WaitForNext(), 24) << "its clock was " << days << " days ahead";
    }
}
