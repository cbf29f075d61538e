// Script commands and conditions for the arena and the titan battle. The player has the index 0, and the bots have the
// following ones.
#include "app/workshop/scripts/FreeForAllScript.h"

#include <fmt/format.h>

#include "engine/script/Script.h"
#include "modes/shared/freeforall/FreeForAll.h"

namespace {
FreeForAll& GetBattle() {
    if (!FreeForAll::GetCurrent()) throw ScriptError{"there is no arena or titan battle"};
    return *FreeForAll::GetCurrent();
}

// Relies on the battle keeping the player at the front of a list that is not empty.
const Hero& GetPlayerHero() { return *GetBattle().GetHeroes().front(); }

// Reads the index of a hero from the script and returns the hero.
Hero& ReadHero(ScriptWords& words) {
    const auto index = size_t(words.ReadNextNumber());
    const std::vector<Hero*>& heroes = GetBattle().GetHeroes();
    // With six heroes, 5 is the last valid index.
    if (index >= heroes.size()) throw ScriptError{fmt::format("there is no hero {}", index)};
    return *heroes[index];
}

void KillHero(ScriptWords& words) {
    // The killer needs its own statement before the victim is read, because each call of ReadHero
    // takes the next word.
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

void SetHealth(ScriptWords& words) {
    Hero& hero = ReadHero(words);
    const float healthPercent = float(words.ReadNextNumber());
    // The percentage refers to the maximum health, so this can also heal: 25 sets a hero with a
    // maximum of 400 to 100, whatever the health was before.
    hero.SetHp(hero.MaxHp * healthPercent / 100);
}
const ScriptCommand weaken("weaken HERO PERCENT", "sets a hero's health to this percentage", SetHealth);

// Asks the battle 1000 times what remains of a hit of 100 and compares the rounded average. If 500
// hits leave 80 and 500 leave 60, the average is 70, which means that the target takes 70 percent.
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
    // Prints all heroes on one line, with a star before the player. Levels count from 0
    // internally, so 1 is added.
    for (const Hero* hero : GetBattle().GetRanking())
        fmt::print("{}{} {} (level {}, {:.0f} health)  ", hero->IsPlayer ? "*" : "", hero->Name, hero->Points,
                   hero->Level + 1, hero->Hp);
    fmt::print("\n");
}
const ScriptCommand ranking("dump ranking", "prints the ranking of the battle", PrintRanking);

const ScriptCondition place("place NUMBER", "the player's place, from 1",
                            [](ScriptWords& words) { return words.ReadComparison().Check(double(GetPlayerPlace())); });

ScriptResult ComparePoints(ScriptWords& words) {
    // The points must be read before the comparison, as the hero's index comes first in the
    // script. Inside the call of Check, ReadHero would run after ReadComparison and get the wrong
    // word.
    int heroPoints = ReadHero(words).Points;
    return words.ReadComparison().Check(double(heroPoints));
}
const ScriptCondition points("points HERO NUMBER", "the points of a hero; 0 is the player: points 0 >= 100",
                             ComparePoints);
}  // namespace

// Defined outside the anonymous namespace so that other files can call it through the header. It
// throws a ScriptError if no such battle is running. A `Top` of 0 gives place 1.
int GetPlayerPlace() { return GetPlayerHero().Top + 1; }  // `Top` counts from 0
