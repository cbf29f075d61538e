// Script commands and conditions for the arena and the titan battle.
#include <fmt/format.h>

#include "content/arena/Arena.h"
#include "engine/script/Script.h"
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/User.h"

namespace {
FreeForAll& GetBattle() {
    if (!FreeForAll::GetCurrent()) throw ScriptError{"there is no arena or titan battle"};
    return *FreeForAll::GetCurrent();
}

const Hero& GetPlayerHero() { return *GetBattle().GetHeroes().front(); }

// Reads the index of a hero from the script and returns the hero. The player has index 0.
Hero& ReadHero(ScriptWords& words) {
    const auto index = size_t(words.ReadNextNumber());
    const std::vector<Hero*>& heroes = GetBattle().GetHeroes();
    if (index >= heroes.size()) throw ScriptError{fmt::format("there is no hero {}", index)};
    return *heroes[index];
}

void KillHero(ScriptWords& words) {
    Hero& killer = ReadHero(words);
    ReadHero(words).Die(&killer);
}
const ScriptCommand beats("beats HERO HERO",
                          "lets the first hero kill the second; 0 is the player, 1 to 5 are the bots", KillHero);

void MoveToPlayer(ScriptWords& words) { ReadHero(words).Owner().SetWorldPosition(GetPlayerHero().Position()); }
const ScriptCommand meet("meet HERO", "moves a bot to the player's position", MoveToPlayer);

void CallNuke(ScriptWords& words) {
    constexpr float deadlyDamage = 1e9;
    GetBattle().ApplyNuclearExplosion({.Agent = ObjectTag::Hero, .Value = deadlyDamage, .Source = &ReadHero(words)});
}
const ScriptCommand nuke("nuke HERO", "lets a hero call an air raid that hits all opponents", CallNuke);

void Weaken(ScriptWords& words) {
    Hero& hero = ReadHero(words);
    const float healthPercent = float(words.ReadNextNumber());
    hero.SetHp(hero.MaxHp * healthPercent / 100);
}
const ScriptCommand weaken("weaken HERO PERCENT", "reduces a hero's health to this percentage", Weaken);

ScriptResult CompareDamageTaken(ScriptWords& words) {
    constexpr int hitCount = 1000;  // to average random effects
    Hero& attacker = ReadHero(words);
    const Hero& target = ReadHero(words);
    const auto comparison = words.ReadComparison();
    constexpr float fullDamage = 100;  // so that the damage that remains is a percentage
    const DamageData hit{.Agent = ObjectTag::Hero, .Value = fullDamage, .Source = &attacker};
    double totalDamage = 0;
    for (int i = 0; i < hitCount; i++) totalDamage += GetBattle().GetDamageTaken(target, hit);
    return comparison.Check(std::round(totalDamage / hitCount));
}
const ScriptCondition harm("harm HERO HERO PERCENT",
                           "the average share of the first hero's damage that the second one takes",
                           CompareDamageTaken);

void PrintRanking(ScriptWords&) {
    for (const Hero* hero : GetBattle().GetRanking())
        fmt::print("{}{} {} (level {}, {:.0f} health)  ", hero->IsPlayer ? "*" : "", hero->Name, hero->Points,
                   hero->Level + 1, hero->Hp);
    fmt::print("\n");
}
const ScriptCommand ranking("dump ranking", "prints the ranking of the battle", PrintRanking);

// Returns the player's place, counted from 1. `Top` counts from 0.
int GetPlayerPlace() { return GetPlayerHero().Top + 1; }
const ScriptCondition place("place NUMBER", "the player's place, from 1",
                            [](ScriptWords& words) { return words.ReadComparison().Check(double(GetPlayerPlace())); });

// How an arena battle changes the player's medals and points. Negative values are losses.
struct ArenaResult {
    double MedalChange;
    int PointChange;
};

// The player wins medals and points in the first places, and loses them in all others. `place` counts from 1. Repeats
// the rule of the game on purpose, so that scripts notice if the game pays by another rule.
ArenaResult GetArenaResult(int place) {
    const bool isVictory = place <= PlaceMedal::MedalCount;
    const auto medals = double(Base::TopPvP[place - 1].Reward.at(0).AsCurrency()->Value);
    if (isVictory) return {.MedalChange = medals, .PointChange = Tuning().Tournament_VictoryPoint};
    return {.MedalChange = -medals, .PointChange = -Tuning().Tournament_DefeatPoint};
}

ScriptResult CheckArenaResult(ScriptWords& words) {
    const int place = GetPlayerPlace();
    const ArenaResult result = GetArenaResult(place);
    const double medalsBeforeBattle = words.ReadNextNumber();
    const double pointsBeforeBattle = words.ReadNextNumber();
    const auto currentMedals = double(Save::User.Currency[CurrencyType::Medal]);
    const int currentPoints = Save::Tournament.Point;
    const bool areMedalsCorrect = currentMedals == medalsBeforeBattle + result.MedalChange;
    const bool arePointsCorrect = currentPoints == pointsBeforeBattle + result.PointChange;
    return {.IsTrue = areMedalsCorrect && arePointsCorrect,
            .Actual = fmt::format("{} and {} for place {}", currentMedals, currentPoints, place)};
}
const ScriptCondition paid("paid MEDALS POINTS",
                           "a player who entered the arena with these values has been paid correctly for the place",
                           CheckArenaResult);

ScriptResult ComparePoints(ScriptWords& words) {
    int heroPoints = ReadHero(words).Points;
    return words.ReadComparison().Check(double(heroPoints));
}
const ScriptCondition points("points HERO NUMBER", "the points of a hero; 0 is the player: points 0 >= 100",
                             ComparePoints);
}  // namespace
