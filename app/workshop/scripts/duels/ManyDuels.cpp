// Adds the script command `duels`, which plays many duels and prints statistics. Scripts check the results with two
// conditions: `won` is the number of victories, and `hurting kits` the number of heroes whose bots have hurt the
// player. Each hero has a kit of abilities of their own, and a bot that never hurts anybody uses its kit wrongly.
#include <fmt/format.h>

#include <numeric>

#include "app/workshop/scripts/duels/DuelObserver.h"
#include "app/workshop/scripts/duels/EqualDuel.h"
#include "app/workshop/scripts/duels/WinCount.h"
#include "engine/script/Script.h"
#include "modes/tournament/season/Matchmaking.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"

namespace {
DuelStatistics lastStatistics;  // of the last `duels` command

std::string DescribeRounds(const DuelStatistics& statistics) {
    const std::vector<double>& durations = statistics.RoundDurations;
    if (durations.empty()) return "no rounds";
    const double meanDuration = std::reduce(durations.begin(), durations.end()) / double(durations.size());
    return fmt::format("{} rounds of {:.1f} s, the shortest {:.1f} s, {} with a burn", durations.size(), meanDuration,
                       std::ranges::min(durations), statistics.BurntRounds);
}

void PrintStatistics(const DuelStatistics& statistics, int duelCount) {
    const double idlePercentage = 100. * double(statistics.IdleSteps) / double(std::max(1L, statistics.FreeSteps));
    fmt::print("won {} of {}; {}; bots stood {:.1f} % of the time; {} different bots have hurt the player\n",
               statistics.Wins, duelCount, DescribeRounds(statistics), idlePercentage,
               statistics.HeroesThatHurt.size());
}

// Plays several duels. Restores the player's hero and tournament record after each duel, so that all duels start under
// the same conditions.
DuelStatistics PlayDuels(int duelCount, bool usesMatchmaking) {
    const TournamentSave initialTournament = Save::Tournament;
    const int initialHero = Save::Hero.Skin;
    DuelStatistics statistics;
    for (int duelIndex = 0; duelIndex < duelCount; duelIndex++) {
        if (usesMatchmaking) StartDuel(Matchmaking::FindRandomOpponent().value().Hero);
        else StartEqualDuel(duelIndex);
        DuelObserver(statistics).ObserveUntilEnd();
        Save::Tournament = initialTournament;
        Save::Hero.Skin = initialHero;
    }
    return statistics;
}

void PlayAndPrintDuels(ScriptWords& words) {
    const int duelCount = int(words.ReadNextNumber());
    const bool usesMatchmaking = words.TrySkipWord("matched");
    if (words.HasMoreWords()) throw ScriptError{"only `matched` can follow the number"};
    lastStatistics = PlayDuels(duelCount, usesMatchmaking);
    PrintStatistics(lastStatistics, duelCount);
    SetWinCount(lastStatistics.Wins);
}
const ScriptCommand duels("duels NUMBER [matched]",
                          "lets the autopilot play duels against equal opponents, and prints the results; matched: "
                          "opponents from the matchmaking",
                          PlayAndPrintDuels);

const ScriptCondition hurtingKits("hurting kits NUMBER",
                                  "the number of different heroes whose bots have hurt the player in the last `duels`",
                                  [](ScriptWords& words) {
                                      const size_t heroCount = lastStatistics.HeroesThatHurt.size();
                                      return words.ReadComparison().Check(double(heroCount));
                                  });
}  // namespace
