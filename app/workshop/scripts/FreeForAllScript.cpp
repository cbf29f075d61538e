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
FreeForAll& TheBattle() {
    if (!FreeForAll::S()) throw ScriptError{"there is no battle of all against all"};
    return *FreeForAll::S();
}

// Reads a hero's number and returns the hero. The player has number 0.
Hero& Numbered(ScriptWords& words) {
    auto number = size_t(words.ReadNumber());
    if (number >= TheBattle().GetHeroes().size()) throw ScriptError{fmt::format("there is no hero {}", number)};
    return *TheBattle().GetHeroes()[number];
}

void Beat(ScriptWords& words) {
    Hero& killer = Numbered(words);
    Numbered(words).Die(&killer);
}
const ScriptCommand beats("beats HERO HERO",
                          "lets the first hero kill the second; 0 is the player, 1 to 5 are the bots", Beat);

void Meet(ScriptWords& words) { Numbered(words).Owner().SetWorldPosition(TheBattle().GetHeroes()[0]->Position()); }
const ScriptCommand meet("meet HERO", "moves a bot to the player's position", Meet);

void CallNuke(ScriptWords& words) {
    constexpr float deadly = 1e9;
    TheBattle().ApplyNuclearHit({.Agent = ObjectTag::Hero, .Value = deadly, .Source = &Numbered(words)});
}
const ScriptCommand nuke("nuke HERO", "lets a hero call an air raid that hits all opponents", CallNuke);

void Weaken(ScriptWords& words) {
    Hero& hero = Numbered(words);
    hero.SetHp(hero.MaxHp * float(words.ReadNumber()) / 100);
}
const ScriptCommand weaken("weaken HERO PERCENT", "reduces a hero's health to this percentage", Weaken);

ScriptResult HarmBetween(ScriptWords& words) {
    constexpr int blows = 1000;
    DamageData blow{.Agent = ObjectTag::Hero, .Value = 100, .Source = &Numbered(words)};
    const Hero& target = Numbered(words);
    double sum = 0;
    for (int i = 0; i < blows; i++) sum += TheBattle().GetDamageTaken(target, blow);
    return words.ReadComparison()(std::round(sum / blows));
}
const ScriptCondition harm("harm HERO HERO PERCENT",
                           "the average share of the first hero's damage that the second one takes", HarmBetween);

void PrintRanking(ScriptWords&) {
    for (const Hero* hero : TheBattle().GetRanking())
        fmt::print("{}{} {} (level {}, {:.0f} health)  ", hero->IsPlayer ? "*" : "", hero->Name, hero->Points,
                   hero->Level + 1, hero->Hp);
    fmt::print("\n");
}
const ScriptCommand ranking("dump ranking", "prints the ranking of the battle", PrintRanking);

const ScriptCondition place("place NUMBER", "the player's place, from 1", [](ScriptWords& words) {
    return words.ReadComparison()(double(TheBattle().GetHeroes()[0]->Top + 1));
});

ScriptResult IsPaid(ScriptWords& words) {
    int top = TheBattle().GetHeroes()[0]->Top;
    bool isWin = top < PlaceMedal::MedalCount;
    auto prize = double(Base::TopPvP[top].Reward.at(0).Currency()->Value);
    double medals = words.ReadNumber() + (isWin ? prize : -prize);
    double points = words.ReadNumber() + (isWin ? Tuning().Tournament_VictoryPoint : -Tuning().Tournament_DefeatPoint);
    auto has = double(Save::User.Currency[CurrencyType::Medal]);
    return {has == medals && Save::Tournament.Point == points,
            fmt::format("{} and {} for place {}", has, Save::Tournament.Point, top + 1)};
}
const ScriptCondition paid("paid MEDALS POINTS",
                           "a player who entered the arena with these values has been paid correctly for the place",
                           IsPaid);

ScriptResult PointsOf(ScriptWords& words) {
    int has = Numbered(words).Points;
    return words.ReadComparison()(double(has));
}
const ScriptCondition points("points HERO NUMBER", "the points of a hero; 0 is the player: points 0 >= 100", PointsOf);
}  // namespace
