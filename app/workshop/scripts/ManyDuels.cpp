// Adds the script command `duels`, which plays many duels and prints statistics. Different heroes and weapons meet, so
// that the results show whether one of them is too strong. Scripts check the results with the conditions `won` and
// `hurting kits`. Each hero has a kit of abilities, so the number of kits is the number of heroes.
#include <fmt/format.h>

#include <numeric>

#include "app/workshop/scripts/DuelObserver.h"
#include "app/workshop/scripts/WinCount.h"
#include "battle/abilities/ApplyAbility.h"
#include "engine/script/Script.h"
#include "framework/Constant.h"
#include "modes/tournament/season/Matchmaking.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"

namespace {
DuelStatistics lastStatistics;  // of the last `duels` command, for the condition `hurting kits`

std::vector<int> GetAllWeapons() {
    std::vector<int> weapons;
    for (const AbilityEntity& ability : Base::AbilityTournament)
        if (ability.Index >= Constant::WeaponAbilityMin) weapons.push_back(ability.Index - Constant::WeaponAbilityMin);
    return weapons;
}

// The IDs of the heroes and weapons in a duel.
struct Pairing {
    int BotHero, PlayerHero;
    int BotWeapon, PlayerWeapon;
};

// Chooses the fighters so that different heroes and weapons meet. With 3 heroes, the pairs of bot and player are 0-1,
// 1-2 and 2-0 in the first round, and 0-2, 1-0 and 2-1 in the second round.
Pairing ChoosePairing(int duelIndex) {
    const int heroCount = int(Base::Hero.size());
    const int round = duelIndex / heroCount;
    const int botHero = duelIndex % heroCount;
    const int playerHero = (botHero + round + 1) % heroCount;

    constexpr int duelsPerPlayerWeapon = 2;  // the player changes weapons less often than the bot
    const std::vector<int> weapons = GetAllWeapons();
    const size_t botWeaponIndex = size_t(duelIndex) % weapons.size();
    const size_t playerWeaponIndex = size_t(duelIndex / duelsPerPlayerWeapon) % weapons.size();
    return {.BotHero = botHero,
            .PlayerHero = playerHero,
            .BotWeapon = weapons[botWeaponIndex],
            .PlayerWeapon = weapons[playerWeaponIndex]};
}

// Starts a duel between equally strong fighters without pets. The player uses the equipped weapon, if there is one. The
// player keeps the chosen hero afterwards, but the next duel chooses another one.
void StartEqualDuel(int duelIndex) {
    const Pairing pairing = ChoosePairing(duelIndex);
    Save::Hero.Skin = pairing.PlayerHero;
    StartDuel(pairing.BotHero, /*opponentStrength=*/1, pairing.BotWeapon, NoPet);
    const bool hasWeapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon);
    if (!hasWeapon) GetDuelGameManager().GetPlayer().GetComponent<ApplyAbility>()->ApplySkill(pairing.PlayerWeapon);
}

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

// Plays several duels. Restores the player's tournament record after each duel, so that all duels start under the same
// conditions.
void PlayDuels(ScriptWords& words) {
    const int duelCount = int(words.ReadNextNumber());
    const bool usesMatchmaking = ReadMatchedOption(words);
    const TournamentSave initialTournament = Save::Tournament;
    lastStatistics = {};
    for (int duelIndex = 0; duelIndex < duelCount; duelIndex++) {
        if (usesMatchmaking) StartDuel(Matchmaking::FindRandomOpponent().value().Hero);
        else StartEqualDuel(duelIndex);
        DuelObserver(lastStatistics).ObserveUntilEnd();
        Save::Tournament = initialTournament;
    }
    WinCount = lastStatistics.Wins;  // for the condition `won`, which `brawls` also uses
    PrintStatistics(lastStatistics, duelCount);
}
const ScriptCommand duels("duels NUMBER [matched]",
                          "lets the autopilot play duels against equal opponents, and prints the results; matched: "
                          "opponents from the matchmaking",
                          PlayDuels);

const ScriptCondition hurtingKits("hurting kits NUMBER",
                                  "the number of different heroes whose bots have hurt the player in the last `duels`",
                                  [](ScriptWords& words) {
                                      return words.ReadComparison().Check(double(lastStatistics.HeroesThatHurt.size()));
                                  });
}  // namespace
