#include <gtest/gtest.h>

#include "battle/fight/BattleRules.h"
#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "modes/shared/BattleClock.h"

namespace {
// Records the callbacks of a clock.
class ClockWatcher : public Component {
public:
    std::string Log;
    void OnTick(int left) { Log += std::to_string(left) + " "; }
    void OnEnd() { Log += "end"; }
};
COMPONENT(ClockWatcher);

class BattleClockTest : public testing::Test {
protected:
    BattleClockTest() {
        World::ReplaceScene("clock");
        Object& battle = World::GetScene().AddChild("battle");
        clock = &battle.AddComponent<BattleClock>();
        watcher = &battle.AddComponent<ClockWatcher>();
        clock->OnTick.Connect(*watcher, &ClockWatcher::OnTick);
        clock->OnEnd.Connect(*watcher, &ClockWatcher::OnEnd);
    }
    static void Pass(double seconds) {
        for (int i = 0; i < int(seconds * 60); i++) StepWorld();
    }

    BattleClock* clock;
    ClockWatcher* watcher;
};
}  // namespace

TEST_F(BattleClockTest, CountsDownAndEndsOnce) {
    clock->Start(3);
    Pass(2.9);
    EXPECT_EQ(watcher->Log, "3 2 1 ");
    Pass(5);
    EXPECT_EQ(watcher->Log, "3 2 1 0 end");
}

TEST_F(BattleClockTest, EndsAtOnceIfTheDurationIsZero) {
    clock->Start(0);
    EXPECT_EQ(watcher->Log, "0 end");
}

TEST_F(BattleClockTest, StopsDuringPauses) {
    clock->Start(62);
    ScopedHold pause = BattleRules::GetCurrent().PauseRoutines();
    Pass(3);
    pause = Time::Pause();
    Pass(3);
    EXPECT_EQ(clock->GetSecondsLeft(), 62);
    pause.Release();
    Pass(2.5);
    EXPECT_EQ(clock->GetSecondsLeft(), 60);
}
