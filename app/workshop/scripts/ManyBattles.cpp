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

// Waits until the current duel ends, and adds its results to `statistics`.
void ObserveDuel() {
    constexpr double maxDuration = 400;
    bool isOver = false;
    double roundStart = 0;
    Bot& bot = GetCurrentDuel().GetBot();
    Subscription subscriptions[] = {
        On::StartBattleTournament.Listen([&] { roundStart = Time::Now(); }),
        On::EndTimerEffectTournament.Listen([](float) { statistics.Burns++; }),
        On::EndRoundTournament.Listen([&](TournamentRoundResult) {
            double duration = Time::Now() - roundStart;
            statistics.Rounds++;
            statistics.TotalDuration += duration;
            statistics.ShortestRound = std::min(statistics.ShortestRound, duration);
        }),
        On::AfterHitHero.Listen([&](const HeroHitData& hit) {
            if (hit.Target.IsPlayer && hit.Damage.Source.Get() == &bot) statistics.HeroesThatHurt.insert(bot.Skin);
        }),
        On::TournamentVictory.Listen([&] {
            isOver = true;
            statistics.Wins++;
        }),
        On::TournamentDefeat.Listen([&] { isOver = true; }),
    };
    double deadline = Time::NowIncludingPauses() + maxDuration;
    while (!isOver) {
        Script::SimulateGame(.1);
        if (Time::NowIncludingPauses() > deadline)
            throw ScriptError{fmt::format("a duel against hero {} does not end", bot.Skin)};
        if (bot.Rooted || !bot.CanAct()) continue;
        statistics.FreeSteps++;
        statistics.IdleSteps += bot.Status == HumanStatus::Idle;
    }
}

// Starts a duel between equally strong fighters without pets. `number` selects the heroes and weapons of both sides.
void StartEqualDuel(int number) {
    int heroes = int(Base::Hero.size());
    std::vector<int> weapons = GetAllWeapons();
    Save::Hero.Skin = (number + number / heroes + 1) % heroes;
    StartDuel(number % heroes, 1, weapons[size_t(number) % weapons.size()], -1);
    if (Save::Hero.FindEquippedItem(EquipmentType::MainWeapon)) return;
    GetCurrentDuel().GetPlayer().GetComponent<ApplyAbility>()->ApplySkill(weapons[size_t(number / 2) % weapons.size()]);
}

void StartMatchedDuel() { StartDuel(Matchmaking::FindRandomOpponent().value().Hero); }

// Plays several duels. Restores the player's tournament record after each one, so that all duels start under the same
// conditions.
void PlayDuels(ScriptWords& words) {
    int count = int(words.ReadNumber());
    bool usesMatchmaking = words.HasMoreWords();
    if (usesMatchmaking && words.ReadText() != "matched") throw ScriptError{"only `matched` can follow the number"};
    const TournamentSave tournament = Save::Tournament;
    statistics = {};
    for (int number = 0; number < count; number++) {
        if (usesMatchmaking) StartMatchedDuel();
        else StartEqualDuel(number);
        ObserveDuel();
        Save::Tournament = tournament;
    }
    fmt::print(
        "won {} of {}; {} rounds of {:.1f} s, the shortest {:.1f} s, {} with a burn; bots stood {:.1f} % of the time; "
        "{} different bots have hurt the player\n",
        statistics.Wins, count, statistics.Rounds, statistics.TotalDuration / statistics.Rounds,
        statistics.ShortestRound, statistics.Burns, 100. * double(statistics.IdleSteps) / double(statistics.FreeSteps),
        statistics.HeroesThatHurt.size());
}
const ScriptCommand duels("duels NUMBER [matched]",
                          "lets the autopilot play duels against equal opponents, and prints the results; matched: "
                          "opponents from the matchmaking",
                          PlayDuels);

// Plays several arena battles against opponents that match the player's points. Restores the points after each battle.
void PlayBrawls(ScriptWords& words) {
    constexpr double maxDuration = 400;
    int count = int(words.ReadNumber());
    const TournamentSave tournament = Save::Tournament;
    statistics = {};
    std::string places;
    for (int number = 0; number < count; number++) {
        bool isOver = false;
        Subscription subscription = On::EndCDTime.Listen([&] { isOver = true; });
        Scenes::Load("Pvp");
        Script::WaitUntil([&] { return ScriptResult{isOver, "the battle has not ended"}; }, maxDuration);
        int place = Player::S()->Top;
        statistics.Wins += place < PlaceMedal::MedalCount;
        places += fmt::format(" {}", place + 1);
        Save::Tournament = tournament;
    }
    fmt::print("won {} of {}; places{}\n", statistics.Wins, count, places);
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
