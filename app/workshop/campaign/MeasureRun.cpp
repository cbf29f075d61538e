// Adds the script command `measure run`, which prints statistics of each level of a campaign battle.
#include <cstdio>

#include "app/workshop/campaign/LevelObserver.h"
#include "engine/script/Script.h"
#include "framework/Events.h"

namespace {
constexpr int MaxWait = 120;  // maximum number of seconds between two levels

LevelReport ObserveLevel() {
    LevelObserver observer;
    while (!observer.IsLevelOver()) observer.SimulateStep();
    return observer.CreateReport();
}

// Waits until the next level begins or the run is over.
void WaitForNextLevel() {
    const long levelCountBefore = On::RunGame.PostCount;
    auto hasNextLevel = [&] {
        const bool hasBegun = On::RunGame.PostCount > levelCountBefore;
        return ScriptResult{.IsTrue = hasBegun || LevelObserver::IsRunOver(), .Actual = ""};
    };
    if (!Script::WaitUntil(hasNextLevel, MaxWait).IsTrue) throw ScriptError{"no level begins"};
}

void MeasureRun(ScriptWords&) {
    std::puts(LevelReport::HeaderLine);
    WaitForNextLevel();
    while (!LevelObserver::IsRunOver()) {
        const LevelReport report = ObserveLevel();
        std::puts(report.FormatAsTableLine().c_str());
        if (!report.IsCleared) return;
        WaitForNextLevel();
    }
}
const ScriptCommand measure("measure run",
                            "waits until the first run is won or lost, and prints the course of each level",
                            MeasureRun);
}  // namespace
