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
struct BattleStatistics {
    int Wins = 0, Rounds = 0, Burns = 0;
    double TotalDuration = 0, ShortestRound = 1000;  // in seconds
    // The number of steps in which a bot could walk, and the number of these steps in which it stood still.
    long FreeSteps = 0, IdleSteps = 0;
    std::set<int> HeroesThatHurt;  // IDs of the heroes whose bots have hurt the player
};
BattleStatistics lastStatistics;  // of the last `duels` or `brawls` command

std::vector<int> GetAllWeapons() {
    std::vector<int> weapons;
    for (auto& ability : Base::AbilityTournament)
        if (ability.Index >= Constant::WeaponAbilityMin) weapons.push_back(ability.Index - Constant::WeaponAbilityMin);
    return weapons;
}

// Adds the results of the current duel to the statistics.
class DuelObserver {
public:
    explicit DuelObserver(BattleStatistics& statistics) : statistics(statistics) {}

    void ObserveUntilEnd() {
        constexpr double maxDuration = 400, interval = .1;  // seconds
        const double deadline = Time::RealTimeNow() + maxDuration;
        while (!isOver) {
            Script::SimulateGame(interval);
            const bool isTimeUp = Time::RealTimeNow() > deadline;
            if (isTimeUp) throw ScriptError{fmt::format("a duel against hero {} does not end", GetBotHeroId())};
            RecordWhetherBotIsIdle();
        }
    }

private:
    int GetBotHeroId() const { return bot.Skin; }
    void OnRoundEnded() {
        const double duration = Time::Now() - roundStart;
        statistics.Rounds++;
        statistics.TotalDuration += duration;
        statistics.ShortestRound = std::min(statistics.ShortestRound, duration);
    }
    void OnHeroHit(const HeroHitData& hit) {
        const bool isHitByBot = hit.Damage.Source.Get() == &bot;
        if (hit.Target.IsPlayer && isHitByBot) statistics.HeroesThatHurt.insert(GetBotHeroId());
    }
    void OnDuelWon() {
        isOver = true;
        statistics.Wins++;
    }
    void RecordWhetherBotIsIdle() {
        const bool canWalk = bot.CanAct() && !bot.Rooted;
        if (!canWalk) return;
        statistics.FreeSteps++;
        if (bot.Status == HumanStatus::Idle) statistics.IdleSteps++;
    }

    BattleStatistics& statistics;
    Bot& bot = GetDuelGameManager().GetBot();
    double roundStart = 0;
    bool isOver = false;
    const Subscription subscriptions[6] = {
        On::StartBattleTournament.Listen([this] { roundStart = Time::Now(); }),
        On::EndTimerEffectTournament.Listen([this](float) { statistics.Burns++; }),
        On::EndRoundTournament.Listen([this](TournamentRoundResult) { OnRoundEnded(); }),
        On::AfterHitHero.Listen([this](const HeroHitData& hit) { OnHeroHit(hit); }),
        On::TournamentVictory.Listen([this] { OnDuelWon(); }),
        On::TournamentDefeat.Listen([this] { isOver = true; }),
    };
};

// The IDs of the heroes and weapons in a duel.
struct Pairing {
    int BotHero, PlayerHero;
    int BotWeapon, PlayerWeapon;
};

// Returns the heroes and weapons of a duel. In each round of duels, every hero is the bot once, and meets another
// opponent than in the previous round.
Pairing ChoosePairing(int duelIndex) {
    const int heroCount = int(Base::Hero.size());
    const int completedRounds = duelIndex / heroCount;
    const int botHero = duelIndex % heroCount;
    const int offsetToNewOpponent = completedRounds + 1;
    const int playerHero = (botHero + offsetToNewOpponent) % heroCount;

    // The player changes weapons less often than the bot, so that different weapons meet.
    constexpr int duelsPerPlayerWeapon = 2;
    const std::vector<int> weapons = GetAllWeapons();
    const size_t botWeaponIndex = size_t(duelIndex) % weapons.size();
    const size_t playerWeaponIndex = size_t(duelIndex / duelsPerPlayerWeapon) % weapons.size();
    return {.BotHero = botHero,
            .PlayerHero = playerHero,
            .BotWeapon = weapons[botWeaponIndex],
            .PlayerWeapon = weapons[playerWeaponIndex]};
}

void SelectPlayerHero(int heroId) { Save::Hero.Skin = heroId; }

// Gives the player the ability of a weapon, unless the player has equipped a weapon.
void ArmPlayerIfUnarmed(int weaponId) {
    const bool hasWeapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon);
    if (!hasWeapon) GetDuelGameManager().GetPlayer().GetComponent<ApplyAbility>()->ApplySkill(weaponId);
}

// Starts a duel between equally strong fighters without pets.
void StartEqualDuel(int duelIndex) {
    const Pairing pairing = ChoosePairing(duelIndex);
    SelectPlayerHero(pairing.PlayerHero);
    StartDuel(pairing.BotHero, /*opponentStrength=*/1, pairing.BotWeapon, NoPet);
    ArmPlayerIfUnarmed(pairing.PlayerWeapon);
}

void StartMatchedDuel() { StartDuel(Matchmaking::FindRandomOpponent().value().Hero); }

void PrintDuelStatistics(const BattleStatistics& statistics, int duelCount) {
    const double meanDuration = statistics.TotalDuration / statistics.Rounds;
    const double idlePercent = 100. * double(statistics.IdleSteps) / double(statistics.FreeSteps);
    fmt::print(
        "won {} of {}; {} rounds of {:.1f} s, the shortest {:.1f} s, {} with a burn; bots stood {:.1f} % of the time; "
        "{} different bots have hurt the player\n",
        statistics.Wins, duelCount, statistics.Rounds, meanDuration, statistics.ShortestRound, statistics.Burns,
        idlePercent, statistics.HeroesThatHurt.size());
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
        if (usesMatchmaking) StartMatchedDuel();
        else StartEqualDuel(duelIndex);
        DuelObserver observer(lastStatistics);
        observer.ObserveUntilEnd();
        Save::Tournament = initialTournament;
    }
    PrintDuelStatistics(lastStatistics, duelCount);
}
const ScriptCommand duels("duels NUMBER [matched]",
                          "lets the autopilot play duels against equal opponents, and prints the results; matched: "
                          "opponents from the matchmaking",
                          PlayDuels);

// Plays an arena battle. Returns the player's place, counted from 1.
int PlayBrawl() {
    constexpr double maxDuration = 400;  // seconds
    bool isOver = false;
    const Subscription subscription = On::EndCDTime.Listen([&] { isOver = true; });
    Scenes::Load("Pvp");
    Script::WaitUntil([&] { return ScriptResult{.IsTrue = isOver, .Actual = ""}; }, maxDuration);
    if (!isOver) throw ScriptError{"an arena battle does not end"};
    const int rankFromZero = GetPlayer()->Top;
    return rankFromZero + 1;
}

// Plays several arena battles. Restores the player's points after each battle, because they determine the opponents.
void PlayBrawls(ScriptWords& words) {
    const int battleCount = int(words.ReadNextNumber());
    constexpr int lastWinningPlace = PlaceMedal::MedalCount;
    const TournamentSave initialTournament = Save::Tournament;
    int winCount = 0;
    std::string places;
    for (int i = 0; i < battleCount; i++) {
        const int place = PlayBrawl();
        if (place <= lastWinningPlace) winCount++;
        places += fmt::format(" {}", place);
        Save::Tournament = initialTournament;
    }
    lastStatistics = {.Wins = winCount};
    fmt::print("won {} of {}; places{}\n", winCount, battleCount, places);
}
const ScriptCommand brawls("brawls NUMBER", "lets the autopilot play arena battles, and prints the places", PlayBrawls);

const ScriptCondition won("won NUMBER", "the number of victories in the last `duels` or `brawls`",
                          [](ScriptWords& words) { return words.ReadComparison()(double(lastStatistics.Wins)); });
const ScriptCondition kits("hurting kits NUMBER",
                           "the number of different heroes whose bots have hurt the player in the last `duels`",
                           [](ScriptWords& words) {
                               return words.ReadComparison()(double(lastStatistics.HeroesThatHurt.size()));
                           });
}  // namespace
