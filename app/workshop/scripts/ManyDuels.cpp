// Adds the script command `duels`, which plays many duels and prints statistics.
#include <fmt/format.h>

#include <numeric>
#include <set>

#include "app/workshop/scripts/StartDuel.h"
#include "app/workshop/scripts/WinCount.h"
#include "battle/abilities/ApplyAbility.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "framework/Constant.h"
#include "modes/tournament/season/Matchmaking.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"

namespace {
struct DuelStatistics {
    int Wins = 0;
    std::vector<double> RoundDurations;  // seconds
    int BurntRounds = 0;                 // rounds that lasted until both fighters burned
    // The number of observations in which a bot could walk, and the number of these in which it stood still.
    long FreeSteps = 0, IdleSteps = 0;
    std::set<int> HeroesThatHurt;  // IDs of the heroes whose bots have hurt the player
};
DuelStatistics lastStatistics;  // of the last `duels` command

// Adds the results of the current duel to the statistics.
class DuelObserver {
public:
    explicit DuelObserver(DuelStatistics& statistics) : statistics(statistics) {}

    void ObserveUntilEnd() {
        constexpr double maxDuration = 400, interval = .1;  // seconds
        const double deadline = Time::RealTimeNow() + maxDuration;
        while (!isOver) {
            Script::SimulateGame(interval);
            const bool isTimeUp = Time::RealTimeNow() > deadline;
            if (isTimeUp) throw ScriptError{fmt::format("a duel against hero {} does not end", bot.Skin)};
            RecordWhetherBotIsIdle();
        }
    }

private:
    void RecordWhetherBotIsIdle() {
        const bool canWalk = bot.CanAct() && !bot.Rooted;
        if (!canWalk) return;
        statistics.FreeSteps++;
        if (bot.Status == HumanStatus::Idle) statistics.IdleSteps++;
    }
    void OnHeroHit(const HeroHitData& hit) {
        const bool isHitByBot = hit.Damage.Source.Get() == &bot;
        if (hit.Target.IsPlayer && isHitByBot) statistics.HeroesThatHurt.insert(bot.Skin);
    }
    void OnDuelWon() {
        isOver = true;
        statistics.Wins++;
    }

    DuelStatistics& statistics;
    Bot& bot = GetDuelGameManager().GetBot();
    double roundStart = 0;
    bool isOver = false;
    const Subscription subscriptions[6] = {
        On::StartBattleTournament.Listen([this] { roundStart = Time::Now(); }),
        On::EndTimerEffectTournament.Listen([this](float) { statistics.BurntRounds++; }),
        On::EndRoundTournament.Listen(
            [this](TournamentRoundResult) { statistics.RoundDurations.push_back(Time::Now() - roundStart); }),
        On::AfterHitHero.Listen([this](const HeroHitData& hit) { OnHeroHit(hit); }),
        On::TournamentVictory.Listen([this] { OnDuelWon(); }),
        On::TournamentDefeat.Listen([this] { isOver = true; }),
    };
};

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

// Starts a duel between equally strong fighters without pets. The player uses the equipped weapon, if there is one.
void StartEqualDuel(int duelIndex) {
    const Pairing pairing = ChoosePairing(duelIndex);
    Save::Hero.Skin = pairing.PlayerHero;
    StartDuel(pairing.BotHero, /*opponentStrength=*/1, pairing.BotWeapon, NoPet);
    const bool hasWeapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon);
    if (!hasWeapon) GetDuelGameManager().GetPlayer().GetComponent<ApplyAbility>()->ApplySkill(pairing.PlayerWeapon);
}

void PrintStatistics(const DuelStatistics& statistics, int duelCount) {
    fmt::print("won {} of {}", statistics.Wins, duelCount);
    if (!statistics.RoundDurations.empty()) {
        const std::vector<double>& durations = statistics.RoundDurations;
        const double meanDuration = std::reduce(durations.begin(), durations.end()) / double(durations.size());
        fmt::print("; {} rounds of {:.1f} s, the shortest {:.1f} s, {} with a burn", durations.size(), meanDuration,
                   std::ranges::min(durations), statistics.BurntRounds);
    }
    if (statistics.FreeSteps > 0)
        fmt::print("; bots stood {:.1f} % of the time",
                   100. * double(statistics.IdleSteps) / double(statistics.FreeSteps));
    fmt::print("; {} different bots have hurt the player\n", statistics.HeroesThatHurt.size());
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
    WinCount = lastStatistics.Wins;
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
