// The smallest battle outside of the campaign, for tests and benchmarks. All heroes fight each other until the time is
// up, and dead heroes revive. PlayBattle() describes the battle from top to bottom.
#include "app/workshop/scenes/Brawl.h"

#include "modes/shared/HeroWaiting.h"
#include "modes/shared/SideBattle.h"
#include "save/Tuning.h"

namespace {
BrawlSettings nextSettings;

class Brawl : public SideBattle {
public:
    HeroWaiting* card = nullptr;
    FIELDS(card)

    void OnHeroDeathAnimationEnded(Hero& hero) override {
        constexpr float delay = 1;  // seconds
        hero.Revive(delay);
    }

private:
    void OnWake() override {
        InitBattle(GameMode::Pvp, Base::AbilityPvp);
        ShowsNames = KnivesAlwaysVisible = true;
    }

    Routine PlayBattle() override {
        const BrawlSettings settings = std::exchange(nextSettings, {});
        ShowInLobbyCard(SpawnPlayer(GetStartPosition(0)));
        SpawnBots();
        TeachAbilitiesToBots();
        GetClock().SetSecondsLeft(settings.Duration);  // the clock stands still while the player chooses cards
        co_await OfferAbilityCards(settings.CardChoices);
        GetClock().Start(settings.Duration);
        co_await Until([this] { return GetClock().HasEnded(); });
        StopFight();
        On::EndCDTime.Post();
    }

    void ShowInLobbyCard(const Player& player) {
        constexpr int points = 1200, petId = 0;
        card->Set(
            {.Name = player.Name, .Power = points, .SkinId = player.Skin, .PetId = petId, .IsPlayer = player.IsPlayer});
    }

    // The place of a bot also determines the color of its name and its pet.
    void SpawnBots() {
        constexpr int heroIds[] = {2, 5, 8, 11, 14};
        int place = 1;  // the player has place 0
        for (int heroId : heroIds) {
            const HeroPvpData botData{
                .IdHero = heroId, .Name = Base::GetRandomBotName(), .Hp = 500, .Damage = 50, .IdPet = place - 1};
            SpawnBot(botData, GetStartPosition(place), place);
            place++;
        }
    }

    void TeachAbilitiesToBots() {
        constexpr int abilitiesPerBot = 12;
        for (int i = 0; i < abilitiesPerBot; i++) PickAbilityForEachBot(Tuning().ListIdAbility);
    }
};
COMPONENT(Brawl, SideBattle);
}  // namespace

void SetUpNextBrawl(const BrawlSettings& settings) { nextSettings = settings; }
