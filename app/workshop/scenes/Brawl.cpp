// A minimal battle outside of the campaign, for tests and for benchmarks with six heroes.
#include <ctime>

#include "app/workshop/FrameTime.h"
#include "app/workshop/TestBattle.h"
#include "engine/Step.h"
#include "engine/base/Bench.h"
#include "engine/base/Time.h"
#include "engine/world/Scene.h"
#include "modes/shared/HeroWaiting.h"
#include "modes/shared/SideBattle.h"
#include "save/Tuning.h"

namespace {
// A battle in which all heroes fight each other until the time is up. Dead heroes are revived.
class Brawl : public SideBattle {
public:
    HeroWaiting* card = nullptr;
    FIELDS(card)
    static inline int Picks = 2, Duration = 12;

    void OnHeroDeathAnimationEnded(Hero& hero) override { hero.Revive(1, 1); }

private:
    static constexpr int botCount = 5, botPicks = 12;

    void OnWake() override {
        Init(GameMode::Pvp, Base::AbilityPvp);
        ShowsNames = KnivesAlwaysSpin = true;
    }

    Routine PlayBattle() override {
        Player& player = SpawnPlayer(GetStartPosition(0));
        constexpr int points = 1200;
        card->Set(player.Name, points, player.Skin, 0, true);
        for (int i = 1; i <= botCount; i++) {
            HeroPvpData bot{
                .IdHero = 3 * i - 1, .Name = Base::GetRandomBotName(), .Hp = 500, .Damage = 50, .IdPet = i - 1};
            SpawnBot(bot, GetStartPosition(i), i);
        }
        for (int i = 0; i < botPicks; i++) PickAbilityForEachBot(Tuning().ListIdAbility);
        GetClock().SetSecondsLeft(Duration);
        co_await OfferAbilityCards(Picks);
        GetClock().Start(Duration);
        co_await Until([this] { return GetClock().HasEnded(); });
        if (TryEndBattle()) On::EndCDTime.Post();
    }
};
COMPONENT(Brawl, SideBattle)

// Returns the 99.9th percentile of the step durations, in milliseconds of processor time.
// Elapsed time would include the time that other programs use.
double MeasureSlowStep(const std::string& scene, size_t steps) {
    Scenes::Load(scene);
    while (Scenes::GetCurrentSceneName() != scene || !SideBattle::GetCurrent()->GetClock().IsRunning()) StepWorld();
    for (int i = 0; i < Time::StepsPerSecond; i++) StepWorld();
    std::vector<double> stepTimes;
    while (stepTimes.size() < steps) {
        std::clock_t begin = std::clock();
        StepWorld();
        stepTimes.push_back(1000. * double(std::clock() - begin) / CLOCKS_PER_SEC);
    }
    std::ranges::sort(stepTimes);
    size_t slowerSteps = steps / 1000;
    return stepTimes[steps - slowerSteps];
}

const Benchmark sixHeroes("999 of 1,000 steps with six heroes", 4, "ms", [] {
    StartTestBattle();
    Brawl::Picks = 0;
    Brawl::Duration = 600;
    return MeasureSlowStep("Brawl", 5000);
});

// Measures the steps of an arena battle, starting after the bots have chosen their abilities.
double MeasureSlowStepInArena() {
    StartTestBattle();
    return MeasureSlowStep("Pvp", 10000);
}
const Benchmark arena("999 of 1,000 steps in the arena, with its monsters", 4, "ms", MeasureSlowStepInArena);
const Benchmark arenaPicture("a frame at the end of an arena battle", 12, "ms", [] {
    MeasureSlowStepInArena();
    return MeasureMedianFrameTime();
});
}  // namespace
