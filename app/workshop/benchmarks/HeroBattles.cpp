// Benchmarks of battles between heroes.
#include "app/workshop/FrameTime.h"
#include "app/workshop/TestBattle.h"
#include "app/workshop/scenes/Brawl.h"
#include "engine/base/Bench.h"
#include "engine/base/Time.h"
#include "engine/world/Scene.h"
#include "modes/shared/SideBattle.h"

namespace {
// Opens the scene and simulates the first second of its battle.
void StartBattle(const std::string& sceneName) {
    StartTestBattle();  // starts the game
    Scenes::Load(sceneName);
    auto isBattleRunning = [&] {
        return Scenes::GetCurrentSceneName() == sceneName && SideBattle::GetCurrent()->GetClock().IsRunning();
    };
    while (!isBattleRunning()) SimulateSteps(1);
    SimulateSteps(Time::StepsPerSecond);
}

// Returns the time within which 999 of 1,000 steps end, in milliseconds.
double MeasureSlowStep(size_t stepCount) {
    std::vector<double> durations(stepCount);
    for (double& duration : durations) duration = MeasureCpuMilliseconds([] { SimulateSteps(1); });
    std::ranges::sort(durations);
    const size_t slowerStepCount = stepCount / 1000;
    return durations[stepCount - slowerStepCount - 1];
}

const Benchmark sixHeroes("999 of 1,000 steps with six heroes", 4, "ms", [] {
    SetUpNextBrawl({.CardChoices = 0, .Duration = 600});
    StartBattle("Brawl");
    return MeasureSlowStep(5000);
});

constexpr int ArenaSteps = 10000;  // from the bots' choice of abilities until shortly before the end
const Benchmark arena("999 of 1,000 steps in the arena, with its monsters", 4, "ms", [] {
    StartBattle("Pvp");
    return MeasureSlowStep(ArenaSteps);
});
const Benchmark arenaPicture("a frame at the end of an arena battle", 12, "ms", [] {
    StartBattle("Pvp");
    SimulateSteps(ArenaSteps);
    return MeasureMedianFrameTime();
});
}  // namespace
