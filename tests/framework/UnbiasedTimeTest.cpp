/*
 * Checks a clock that estimates the real time from a server, the device's clock and its uptime,
 * although the player may change the device's clock or restart the device. Simulated clocks
 * provide the true time, from which the device's clock can be shifted. The state lies in the
 * preferences, first under several keys and later under one, so the tests also replace, damage and
 * convert the stored profile. Begin() resets profile and clocks, and a test that simulates several
 * players calls it for each.
 */
#include "framework/UnbiasedTime.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <random>

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

namespace {
constexpr double Hour = 3600;  // seconds

// Needs running simulated clocks, so Begin() has to come first.
DateTime Truth() { return *Clock::GetSimulatedTime(); }

// A player who claims the daily gift whenever it is available.
class UnbiasedTimeTest : public testing::Test {
protected:
    UnbiasedTimeTest() { Begin(); }
    ~UnbiasedTimeTest() { Preferences::Close(); }

    // Installs the game on a device that has never reached a time server.
    void Begin() {
        Preferences::Close();
        Clock::StartSimulatedClocks(DateTime(2026, 3, 1, 8));
        lastGift = {};
        gifts = 0;
    }
    void Play(bool isOnline) {
        if (isOnline) UnbiasedTime::SetServerTime(Truth());
        // A gift claimed while the clock was ahead can have a time in the future. It is clamped
        // after the server time is known and before the check for a passed day, which would
        // otherwise compare with that future time.
        UnbiasedTime::ClampFutureTime({lastGift});
        if (!UnbiasedTime::HasDayPassedSince(lastGift)) return;
        lastGift = UnbiasedTime::UtcNow();
        UnbiasedTime::SaveCurrentTime();
        gifts++;
    }
    // Returns how many hours the player waits for the next gift while the device is online.
    int WaitForNext() {
        int hours = 0;
        // Play(true) runs after each hour has passed, and that hour is then counted. A gift that
        // becomes available after exactly 24 hours therefore gives 24.
        for (const int before = gifts; gifts == before; Play(true), hours++) Clock::AdvanceSimulatedClocks(Hour);
        return hours;
    }

    DateTime lastGift;
    int gifts = 0;
};
}  // namespace

TEST_F(UnbiasedTimeTest, EstimatesFromTheDeviceClockHowLongTheDeviceWasOff) {
    struct Case {
        const char* What;
        double Ahead;    // hours by which the device's clock was ahead when the game last ran
        double Changed;  // hours by which the player changed the clock while the device was off
        double Counted;  // hours that UtcNow() advanced
    };
    // The device is off for 3 hours, and what counts is 3 + Changed, limited to 0 to 24. So 9
    // gives 12, 500 gives 24, and -500 and -25 give 0. Ahead has no influence, because the server
    // time reveals that error beforehand.
    for (const Case& c : {Case{"correct", 0, 0, 3}, Case{"a day ahead", 25, 0, 3}, Case{"behind", -500, 0, 3},
                          Case{"set ahead", 0, 9, 12}, Case{"set far ahead", 0, 500, 24}, Case{"set back", 0, -500, 0},
                          Case{"corrected", 25, -25, 0}}) {
        Begin();
        Clock::ShiftSimulatedDeviceClock(c.Ahead * Hour);
        UnbiasedTime::SetServerTime(Truth());
        const DateTime left = UnbiasedTime::UtcNow();
        Clock::AdvanceSimulatedClocks(3 * Hour);
        Clock::ShiftSimulatedDeviceClock(c.Changed * Hour);
        // After a restart the uptime no longer tells how much time has passed, which leaves the
        // device's clock as the source.
        Clock::SimulateReboot();
        EXPECT_EQ((UnbiasedTime::UtcNow() - left).TotalHours(), c.Counted) << c.What;
    }
}

// The player sets the clock ahead and back, with and without restarting the device, online and offline.
TEST_F(UnbiasedTimeTest, GrantsOneGiftPerDayHoweverTheClockIsSet) {
    for (int player = 0; player < 500; player++) {
        SCOPED_TRACE(player);
        // The number of the player is the seed, so a failure can be repeated from the trace. The
        // output of this generator is fixed by the C++ standard, and taking the remainder keeps it
        // the same on every platform.
        std::mt19937 chance(player);
        auto draw = [&chance](int below) { return int(chance() % below); };
        Begin();
        const DateTime began = Truth();
        Play(true);
        for (int i = 0; i < 12; i++) {
            Clock::AdvanceSimulatedClocks(draw(30) * Hour);
            // Shifts the clock by -36 to 60 hours in steps of 12.
            if (draw(2)) Clock::ShiftSimulatedDeviceClock((draw(9) - 3) * 12 * Hour);
            if (draw(2)) Clock::SimulateReboot();
            Play(draw(4) == 0);
        }
        // Goes online and waits for one more gift before counting, so the limit applies to the
        // whole period and not to each visit.
        Play(true);
        WaitForNext();
        // The first gift is free and each further one needs a full day: after 49 hours at most 1 +
        // 2 gifts are allowed.
        ASSERT_LE(gifts - 1, (Truth() - began).TotalHours() / 24);
    }
}

TEST_F(UnbiasedTimeTest, DelaysNoGiftIfTheClockWasWrongFromTheBeginning) {
    for (int days : {-400, -3, 0, 3, 400}) {
        Begin();
        Clock::ShiftSimulatedDeviceClock(days * 24 * Hour);
        // The visits are at 0, 13, 26, 39, 52 and 65 hours. A day has passed since the last gift
        // at 26 and 52, which makes three gifts with the first.
        for (int visit = 0; visit < 6; visit++) {
            Play(false);
            Clock::AdvanceSimulatedClocks(13 * Hour);
            Clock::SimulateReboot();
        }
        EXPECT_EQ(gifts, 3);
        Play(true);
        // Going online corrects the clock by up to 400 days, which must not lengthen the wait for
        // the next gift.
        EXPECT_LE(WaitForNext(), 24) << "its clock was " << days << " days ahead";
    }
}

TEST_F(UnbiasedTimeTest, FollowsTheProfileThatIsOpen) {
    auto deleteAll = [] {
        for (const std::string& key : Preferences::GetKeys()) Preferences::Delete(key);
    };
    // The profile can change by being closed or by losing its keys. In both cases values
    // remembered from the old profile must no longer be used.
    for (const std::function<void()>& replace : {std::function<void()>(Preferences::Close), std::function(deleteAll)}) {
        UnbiasedTime::SetServerTime(Truth().AddDays(3));
        const std::string copy = Preferences::GetText("UnbiasedTime");
        replace();
        // Without a stored state the device's clock is what remains; it is correct here but counts
        // as uncertain.
        EXPECT_EQ(UnbiasedTime::UtcNow(), Truth());
        EXPECT_TRUE(UnbiasedTime::IsUncertain());
        Preferences::Set("UnbiasedTime", copy);
        EXPECT_EQ(UnbiasedTime::UtcNow(), Truth().AddDays(3));
        EXPECT_FALSE(UnbiasedTime::IsUncertain());
    }
}

namespace {
// The clock of a profile of the first release, which stored each value under its own key.
struct FirstRelease {
    // Three days ahead of the truth, so that a time taken from the old keys differs from the
    // device's clock. Now, Left and Boot have to be declared before Texts, whose initializer uses
    // them.
    DateTime Now = Truth().AddDays(3), Left = Truth().AddDays(-9);
    std::string Boot = std::to_string(Clock::GetBootId());
    std::map<std::string, std::string> Texts{
        {"UnbiasedTime.Boot", Boot},
        {"UnbiasedTime.CameBack", ToText(Now.AddMinutes(-1))},
        {"UnbiasedTime.Certain", Boot},
        {"UnbiasedTime.Left", ToText(Left)},
        {"UnbiasedTime.Seen", ToText(Now)},
        {"UnbiasedTime.Shown", ToText(Clock::GetDeviceTime())},
        {"UnbiasedTime.Slip", MakeValue(UncertainPeriod{.End = Now, .CorrectEnd = Now.AddDays(1)}).ToText()},
        {"UnbiasedTime.Started", ToText(Now.AddSeconds(-Clock::GetDeviceUptime()))},
        {"UnbiasedTime.Vouched", ToText(Now)}};

    void Store() const {
        for (auto& [key, text] : Texts) Preferences::Set(key, text);
    }
};
std::vector<std::string> StoredKeys() { return Preferences::GetKeys("UnbiasedTime"); }
const std::vector<std::string> NewKey{"UnbiasedTime"};
}  // namespace

TEST_F(UnbiasedTimeTest, ReplacesTheKeysOfTheFirstReleaseInOneWrite) {
    Clock::Snapshot clock = Clock::TakeSnapshot();
    clock.BootCount = 9'007'199'254'740'993;  // real ones are as long, and a double cannot hold them
    Clock::RestoreSnapshot(clock);
    const std::string path = testing::TempDir() + "first-clock-" + std::to_string(getpid());
    ASSERT_TRUE(Preferences::Open(path));
    // Reads the clocks while it is constructed, so it has to come after the snapshot is restored.
    const FirstRelease old;
    old.Store();
    // The old keys have to be on disk, since each simulated crash is followed by opening the file
    // again.
    ASSERT_TRUE(Preferences::Flush());
    const std::vector<std::string> oldKeys = StoredKeys();

    // A crash in the first write must leave the old keys complete, and one in the second must find
    // just the new key. A mixture would mean that the conversion takes more than one write. The
    // first round leaves the old keys in place, so the second converts them again.
    for (int fatalWrite : {1, 2}) {
        Preferences::SimulateCrashInWrite(fatalWrite);
        EXPECT_EQ(UnbiasedTime::UtcNow(), old.Now);
        Preferences::Flush();
        ASSERT_TRUE(Preferences::Open(path));
        EXPECT_EQ(StoredKeys(), fatalWrite == 1 ? oldKeys : NewKey);
    }
    EXPECT_EQ(UnbiasedTime::UtcNow(), old.Now);
    EXPECT_EQ(UnbiasedTime::GetLastVisitTime(), old.Left);
    EXPECT_FALSE(UnbiasedTime::IsUncertain());
    EXPECT_EQ(UnbiasedTime::PopUncertainPeriod().value_or(UncertainPeriod()).CorrectEnd, old.Now.AddDays(1));
    // The restart removes the certainty but not the time, as the device's clock has not moved. The
    // old time still counts as passed on the trusted clock.
    Clock::SimulateReboot();
    EXPECT_EQ(UnbiasedTime::UtcNow(), old.Now);
    EXPECT_TRUE(UnbiasedTime::IsUncertain());
    EXPECT_TRUE(UnbiasedTime::HasPassedOnTrustedClock(old.Now));

    Preferences::Close();
    for (const char* end : {"", ".twin", ".lock"}) std::remove((path + end).c_str());
}

TEST_F(UnbiasedTimeTest, IgnoresOldKeysOnceTheNewOneExists) {
    UnbiasedTime::SetServerTime(Truth());
    // The second text is cut off. Even then the old keys, which are three days ahead, must not be
    // used; the device's clock gives the true time instead.
    for (const std::string& text : {Preferences::GetText("UnbiasedTime"), std::string("{\"Boot\":")}) {
        Preferences::Close();
        Preferences::Set("UnbiasedTime", text);
        FirstRelease().Store();
        EXPECT_EQ(UnbiasedTime::UtcNow(), Truth());
        // Saving also removes the old keys that were put back.
        UnbiasedTime::SaveCurrentTime();
        EXPECT_EQ(StoredKeys(), NewKey);
    }
}

// Simulates a damaged profile that has lost the time when the device was started.
TEST_F(UnbiasedTimeTest, TreatsALostBootTimeLikeARestartOfTheDevice) {
    FirstRelease().Store();
    Preferences::Delete("UnbiasedTime.Started");
    // The uptime is of no use without the time of the start. The device's clock still shows what
    // was stored with the last time, so the estimate stays three days ahead but is no longer
    // certain.
    EXPECT_EQ(UnbiasedTime::UtcNow(), Truth().AddDays(3));
    EXPECT_TRUE(UnbiasedTime::IsUncertain());
}
