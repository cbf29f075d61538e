// A minimal battle outside of the campaign, for tests, and benchmarks of this battle and of the arena.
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
struct BrawlSettings {
    int CardChoices = 2;  // how many times the player chooses a card at the start
    int Duration = 12;    // seconds
};

// A battle in which all heroes fight each other until the time is up. Dead heroes revive.
class Brawl : public SideBattle {
public:
    HeroWaiting* card = nullptr;
    FIELDS(card)
    static inline BrawlSettings Settings;  // of the next battle

    void OnHeroDeathAnimationEnded(Hero& hero) override { hero.Revive(1, 1); }

private:
    static constexpr int botCount = 5, abilitiesPerBot = 12;

    void OnWake() override {
        InitBattle(GameMode::Pvp, Base::AbilityPvp);
        ShowsNames = KnivesAlwaysVisible = true;
    }

    Routine PlayBattle() override {
        SpawnHeroes();
        TeachAbilitiesToBots();
        ShowBattleDuration();
        co_await OfferAbilityCards(Settings.CardChoices);
        GetClock().Start(Settings.Duration);
        co_await Until([this] { return GetClock().HasEnded(); });
        StopFight();
        AnnounceEndOfBattle();
    }

    void SpawnHeroes() {
        const Player& player = SpawnPlayer(GetStartPosition(0));
        ShowInLobbyCard(player);
        for (int heroIndex = 1; heroIndex <= botCount; heroIndex++) SpawnBotWithPet(heroIndex);
    }

    void TeachAbilitiesToBots() {
        for (int i = 0; i < abilitiesPerBot; i++) PickAbilityForEachBot(Tuning().ListIdAbility);
    }

    static void AnnounceEndOfBattle() { On::EndCDTime.Post(); }

    // Shows the duration on the clock while the player chooses cards. The clock starts after that.
    void ShowBattleDuration() { GetClock().SetSecondsLeft(Settings.Duration); }

    void ShowInLobbyCard(const Player& player) {
        constexpr int points = 1200, petId = 0;
        card->Set(
            {.Name = player.Name, .Power = points, .SkinId = player.Skin, .PetId = petId, .IsPlayer = player.IsPlayer});
    }

    // `heroIndex` selects the start position, the color of the name, the hero and the pet.
    void SpawnBotWithPet(int heroIndex) {
        const HeroPvpData botData{.IdHero = 3 * heroIndex - 1,  // heroes 2, 5, 8, 11 and 14
                                  .Name = Base::GetRandomBotName(),
                                  .Hp = 500,
                                  .Damage = 50,
                                  .IdPet = heroIndex - 1};
        SpawnBot(botData, GetStartPosition(heroIndex), heroIndex);
    }
};
COMPONENT(Brawl, SideBattle);

// Opens the scene and simulates the first second of its battle.
void StartBattle(const std::string& sceneName) {
    auto isBattleRunning = [&] {
        return Scenes::GetCurrentSceneName() == sceneName && SideBattle::GetCurrent()->GetClock().IsRunning();
    };
    Scenes::Load(sceneName);
    while (!isBattleRunning()) StepWorld();
    for (int i = 0; i < Time::StepsPerSecond; i++) StepWorld();
}

// Returns the processor time of the next step in milliseconds. Elapsed time would include the time that other programs
// use.
double MeasureStep() {
    const std::clock_t begin = std::clock();
    StepWorld();
    return 1000. * double(std::clock() - begin) / CLOCKS_PER_SEC;
}

// Returns the time within which 999 of 1,000 steps end, in milliseconds.
double MeasureSlowStep(const std::string& sceneName, size_t stepCount) {
    StartBattle(sceneName);
    std::vector<double> stepTimes(stepCount);
    std::ranges::generate(stepTimes, MeasureStep);
    std::ranges::sort(stepTimes);
    const size_t slowerStepCount = stepCount / 1000;
    return stepTimes[stepCount - slowerStepCount - 1];
}

const Benchmark sixHeroes("999 of 1,000 steps with six heroes", 4, "ms", [] {
    StartTestBattle();
    Brawl::Settings = {.CardChoices = 0, .Duration = 600};
    const double slowStep = MeasureSlowStep("Brawl", 5000);
    Brawl::Settings = {};
    return slowStep;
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
