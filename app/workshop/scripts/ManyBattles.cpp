// Script commands that play many duels or arena battles and print statistics.
#include <fmt/format.h>

#include <set>

#include "app/workshop/scripts/StartDuel.h"
#include "battle/abilities/ApplyAbility.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"
#include "framework/Constant.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "modes/tournament/season/Matchmaking.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"

namespace {
// The statistics of the last `duels` or `brawls` command.
struct BattleStatistics {
    int Wins = 0, Rounds = 0, Burns = 0;
    double TotalDuration = 0, ShortestRound = 1000;  // in seconds
    // The number of steps in which a bot could walk, and the number of these steps in which it stood still.
    long FreeSteps = 0, IdleSteps = 0;
    std::set<int> HeroesThatHurt;
} statistics;

std::vector<int> GetAllWeapons() {
    std::vector<int> weapons;
    for (auto& ability : Base::AbilityTournament)
        if (ability.Index >= Constant::WeaponAbilityMin) weapons.push_back(ability.Index - Constant::WeaponAbilityMin);
    return weapons;
}

// Adds the results of the current duel to `statistics`.
class DuelObserver {
public:
    void WaitForEnd() {
        constexpr double maxDuration = 400, interval = .1;  // seconds
        const double deadline = Time::NowIncludingPauses() + maxDuration;
        while (!isOver) {
            Script::SimulateGame(interval);
            if (Time::NowIncludingPauses() > deadline)
                throw ScriptError{fmt::format("a duel against hero {} does not end", bot.Skin)};
            CountIdleBot();
        }
    }

private:
    void OnRoundEnded() {
        const double duration = Time::Now() - roundStart;
        statistics.Rounds++;
        statistics.TotalDuration += duration;
        statistics.ShortestRound = std::min(statistics.ShortestRound, duration);
    }
    void OnHeroHit(const HeroHitData& hit) {
        const bool isHitByBot = hit.Damage.Source.Get() == &bot;
        if (hit.Target.IsPlayer && isHitByBot) statistics.HeroesThatHurt.insert(bot.Skin);
    }
    void OnDuelWon() {
        isOver = true;
        statistics.Wins++;
    }
    void CountIdleBot() {
        const bool canWalk = bot.CanAct() && !bot.Rooted;
        if (!canWalk) return;
        statistics.FreeSteps++;
        if (bot.Status == HumanStatus::Idle) statistics.IdleSteps++;
    }

    Bot& bot = GetCurrentDuel().GetBot();
    double roundStart = 0;
    bool isOver = false;
    const Subscription subscriptions[6] = {
        On::StartBattleTournament.Listen([this] { roundStart = Time::Now(); }),
        On::EndTimerEffectTournament.Listen([](float) { statistics.Burns++; }),
        On::EndRoundTournament.Listen([this](TournamentRoundResult) { OnRoundEnded(); }),
        On::AfterHitHero.Listen([this](const HeroHitData& hit) { OnHeroHit(hit); }),
        On::TournamentVictory.Listen([this] { OnDuelWon(); }),
        On::TournamentDefeat.Listen([this] { isOver = true; }),
    };
};

// Starts a duel between equally strong fighters without pets. `number` selects the heroes and weapons of both sides.
void StartEqualDuel(int number) {
    constexpr float equalStrength = 1;
    const int heroCount = int(Base::Hero.size());
    const std::vector<int> weapons = GetAllWeapons();
    const int botHero = number % heroCount;
    const int playerHero = (number + number / heroCount + 1) % heroCount;
    const int botWeapon = weapons[size_t(number) % weapons.size()];
    const int playerWeapon = weapons[size_t(number / 2) % weapons.size()];

    Save::Hero.Skin = playerHero;
    StartDuel(botHero, equalStrength, botWeapon, NoPet);
    const bool hasOwnWeapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon);
    if (!hasOwnWeapon) GetCurrentDuel().GetPlayer().GetComponent<ApplyAbility>()->ApplySkill(playerWeapon);
}

void StartMatchedDuel() { StartDuel(Matchmaking::FindRandomOpponent().value().Hero); }

void PrintDuelStatistics(int duelCount) {
    const double meanDuration = statistics.TotalDuration / statistics.Rounds;
    const double idlePercent = 100. * double(statistics.IdleSteps) / double(statistics.FreeSteps);
    fmt::print(
        "won {} of {}; {} rounds of {:.1f} s, the shortest {:.1f} s, {} with a burn; bots stood {:.1f} % of the time; "
        "{} different bots have hurt the player\n",
        statistics.Wins, duelCount, statistics.Rounds, meanDuration, statistics.ShortestRound, statistics.Burns,
        idlePercent, statistics.HeroesThatHurt.size());
}

// Plays several duels. Restores the player's tournament record after each one, so that all duels start under the same
// conditions.
void PlayDuels(ScriptWords& words) {
    const int duelCount = int(words.ReadNumber());
    const bool usesMatchmaking = words.HasMoreWords();
    if (usesMatchmaking && !words.TrySkipWord("matched")) throw ScriptError{"only `matched` can follow the number"};
    const TournamentSave initialRecord = Save::Tournament;
    statistics = {};
    for (int number = 0; number < duelCount; number++) {
        if (usesMatchmaking) StartMatchedDuel();
        else StartEqualDuel(number);
        DuelObserver().WaitForEnd();
        Save::Tournament = initialRecord;
    }
    PrintDuelStatistics(duelCount);
}
const ScriptCommand duels("duels NUMBER [matched]",
                          "lets the autopilot play duels against equal opponents, and prints the results; matched: "
                          "opponents from the matchmaking",
                          PlayDuels);

// Plays an arena battle. Returns the player's rank, counted from 0.
int PlayBrawl() {
    constexpr double maxDuration = 400;  // seconds
    bool isOver = false;
    const Subscription subscription = On::EndCDTime.Listen([&] { isOver = true; });
    Scenes::Load("Pvp");
    Script::WaitUntil([&] { return ScriptResult{.IsTrue = isOver, .Actual = ""}; }, maxDuration);
    if (!isOver) throw ScriptError{"an arena battle does not end"};
    return Player::S()->Top;
}

// Plays several arena battles against opponents that match the player's points. Restores the points after each battle.
void PlayBrawls(ScriptWords& words) {
    const int battleCount = int(words.ReadNumber());
    const TournamentSave initialRecord = Save::Tournament;
    statistics = {};
    std::string places;
    for (int i = 0; i < battleCount; i++) {
        const int rank = PlayBrawl();
        if (rank < PlaceMedal::MedalCount) statistics.Wins++;
        places += fmt::format(" {}", rank + 1);
        Save::Tournament = initialRecord;
    }
    fmt::print("won {} of {}; places{}\n", statistics.Wins, battleCount, places);
}
const ScriptCommand brawls("brawls NUMBER", "lets the autopilot play arena battles, and prints the places", PlayBrawls);

const ScriptCondition won("won NUMBER", "the number of victories in the last `duels` or `brawls`",
                          [](ScriptWords& words) { return words.ReadComparison()(double(statistics.Wins)); });
const ScriptCondition kits("hurting kits NUMBER",
                           "the number of different heroes whose bots have hurt the player in the last `duels`",
                           [](ScriptWords& words) {
                               return words.ReadComparison()(double(statistics.HeroesThatHurt.size()));
                           });
}  // namespace
