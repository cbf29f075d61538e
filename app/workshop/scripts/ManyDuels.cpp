// Adds the script command `duels`, which plays many duels and prints statistics. Scripts check the results with the
// conditions `won` and `hurting kits`. Each hero has a kit of abilities, so the number of kits is the number of heroes.
#include <fmt/format.h>

#include <numeric>

#include "app/workshop/scripts/DuelObserver.h"
#include "app/workshop/scripts/EqualDuel.h"
#include "app/workshop/scripts/WinCount.h"
#include "engine/script/Script.h"
#include "modes/tournament/season/Matchmaking.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"

namespace {
size_t hurtingKitCount = 0;  // in the last `duels` command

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

// Reads the word `matched` if it follows. Returns false if there are no more words.
bool ReadMatchedOption(ScriptWords& words) {
    if (!words.HasMoreWords()) return false;
    if (!words.TrySkipWord("matched")) throw ScriptError{"only `matched` can follow the number"};
    return true;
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
    const bool usesMatchmaking = ReadMatchedOption(words);
    const DuelStatistics statistics = PlayDuels(duelCount, usesMatchmaking);
    PrintStatistics(statistics, duelCount);
    SetWinCount(statistics.Wins);
    hurtingKitCount = statistics.HeroesThatHurt.size();
}
const ScriptCommand duels("duels NUMBER [matched]",
                          "lets the autopilot play duels against equal opponents, and prints the results; matched: "
                          "opponents from the matchmaking",
                          PlayAndPrintDuels);

const ScriptCondition hurtingKits("hurting kits NUMBER",
                                  "the number of different heroes whose bots have hurt the player in the last `duels`",
                                  [](ScriptWords& words) {
                                      return words.ReadComparison().Check(double(hurtingKitCount));
                                  });
}  // namespace
