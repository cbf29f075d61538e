// Script commands that play many duels or arena battles and summarize the results.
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
// The results of the last `duels` or `brawls` command.
struct Tally {
    int Won = 0, Rounds = 0, Burns = 0;
    double Fought = 0, Shortest = 1000;  // in seconds
    long Steps = 0, StepsStanding = 0;   // steps in which the bot was able to walk
    std::set<int> KitsThatHurt;
} tally;

std::vector<int> AllWeapons() {
    std::vector<int> weapons;
    for (auto& ability : Base::AbilityTournament)
        if (ability.Index >= Constant::WeaponAbilityMin) weapons.push_back(ability.Index - Constant::WeaponAbilityMin);
    return weapons;
}

// Waits for the end of the current duel and adds its results to the tally.
void Watch() {
    constexpr double longest = 400;
    bool isOver = false;
    double began = 0;
    Bot& bot = GetDuel().GetBot();
    Subscription heard[] = {
        On::StartBattleTournament.Listen([&] { began = Time::Now(); }),
        On::EndTimerEffectTournament.Listen([](float) { tally.Burns++; }),
        On::EndRoundTournament.Listen([&](TournamentRoundResult) {
            tally.Rounds++;
            tally.Fought += Time::Now() - began;
            tally.Shortest = std::min(tally.Shortest, Time::Now() - began);
        }),
        On::AfterHitHero.Listen([&](const HeroHitData& hit) {
            if (hit.Who.IsPlayer && hit.Damage.Source.Get() == &bot) tally.KitsThatHurt.insert(bot.Skin);
        }),
        On::TournamentVictory.Listen([&] {
            isOver = true;
            tally.Won++;
        }),
        On::TournamentDefeat.Listen([&] { isOver = true; }),
    };
    double end = Time::RealNow() + longest;
    while (!isOver) {
        Script::RunFor(.1);
        if (Time::RealNow() > end) throw ScriptError{fmt::format("a duel against hero {} does not end", bot.Skin)};
        if (bot.Rooted || !bot.CanAct()) continue;
        tally.Steps++;
        tally.StepsStanding += bot.Status == HumanStatus::Idle;
    }
}

// Starts a duel between equally strong fighters without pets. The number selects both heroes and weapons, in a
// different order for each side.
void BeginEqual(int number) {
    int heroes = int(Base::Hero.size());
    std::vector<int> weapons = AllWeapons();
    Save::Hero.Skin = (number + number / heroes + 1) % heroes;
    StartDuel(number % heroes, 1, weapons[size_t(number) % weapons.size()], -1);
    if (Save::Hero.FindWorn(EquipmentType::MainWeapon)) return;
    GetDuel().GetPlayer().Get<ApplyAbility>()->ApplySkill(weapons[size_t(number / 2) % weapons.size()]);
}

void BeginMatched() { StartDuel(Matchmaking::FindRandomOpponent().value().Hero); }

// Restores the player's tournament record after each duel, so that all duels start under the same conditions.
void PlayMany(ScriptWords& words) {
    int count = int(words.ReadNumber());
    bool isMatched = words.HasMore();
    if (isMatched && words.ReadText() != "matched") throw ScriptError{"only `matched` can follow the number"};
    const TournamentSave standing = Save::Tournament;
    tally = {};
    for (int number = 0; number < count; number++) {
        if (isMatched) BeginMatched();
        else BeginEqual(number);
        Watch();
        Save::Tournament = standing;
    }
    fmt::print(
        "won {} of {}; {} rounds of {:.1f} s, the shortest {:.1f} s, {} with a burn; bots stood {:.1f} % of the time; "
        "{} kits have hurt\n",
        tally.Won, count, tally.Rounds, tally.Fought / tally.Rounds, tally.Shortest, tally.Burns,
        100. * double(tally.StepsStanding) / double(tally.Steps), tally.KitsThatHurt.size());
}
const ScriptCommand duels("duels NUMBER [matched]",
                          "lets the autopilot play duels against equal opponents, and prints the results; matched: "
                          "opponents from the matchmaking",
                          PlayMany);

// Plays against opponents that the lobby finds for the player's points. Restores the points after each battle.
void PlayBrawls(ScriptWords& words) {
    constexpr double longest = 400;
    int count = int(words.ReadNumber());
    const TournamentSave standing = Save::Tournament;
    tally = {};
    std::string places;
    for (int number = 0; number < count; number++) {
        bool isOver = false;
        Subscription heard = On::EndCDTime.Listen([&] { isOver = true; });
        Scenes::Load("Pvp");
        Script::WaitUntil([&] { return ScriptResult{isOver, "the brawl goes on"}; }, longest);
        int place = Player::S()->Top;
        tally.Won += place < PlaceMedal::MedalCount;
        places += fmt::format(" {}", place + 1);
        Save::Tournament = standing;
    }
    fmt::print("won {} of {}; places{}\n", tally.Won, count, places);
}
const ScriptCommand brawls("brawls NUMBER", "lets the autopilot play arena battles, and prints the places", PlayBrawls);

const ScriptCondition won("won NUMBER", "the number of victories in the last `duels` or `brawls`",
                          [](ScriptWords& words) { return words.ReadComparison()(double(tally.Won)); });
const ScriptCondition kits("hurting kits NUMBER",
                           "the number of different heroes whose bots have hurt the player in the last `duels`",
                           [](ScriptWords& words) {
                               return words.ReadComparison()(double(tally.KitsThatHurt.size()));
                           });
}  // namespace
