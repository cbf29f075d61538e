// Script commands and conditions for the titan battle. One of the heroes is the titan, until another hero kills the
// titan and becomes the next one. Kills count towards the score, which determines the place of each hero.
#include <fmt/format.h>

#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "modes/titan/TitanGameManager.h"
#include "save/events/Titan.h"

namespace {
TitanGameManager& GetBattle() {
    if (!TitanGameManager::GetCurrent()) throw ScriptError{"there is no titan battle"};
    return *TitanGameManager::GetCurrent();
}

// Throws a script error if there is not exactly one titan. There is no titan while all heroes are dead.
void CheckTitanCount(const TitanGameManager& battle) {
    const std::vector<Hero*>& heroes = battle.GetHeroes();
    const bool areAllDead = std::ranges::all_of(heroes, &Hero::IsDead);
    const long titanCount = std::ranges::count_if(heroes, &Hero::IsTitan);
    const long expectedCount = areAllDead ? 0 : 1;
    if (titanCount != expectedCount) throw ScriptError{fmt::format("there are {} titans", titanCount)};
}

// Whether a hero is ranked behind another hero in spite of a higher score.
bool IsRankedTooLow(const Hero& hero, const Hero& other, const TitanGameManager& battle) {
    auto getScore = [&](const Hero& scorer) { return battle.GetDataTitan(scorer).Score(); };
    const bool isRankedBehind = hero.Top > other.Top;  // the first place is 0
    return isRankedBehind && getScore(hero) > getScore(other);
}

// Throws a script error if a hero has a higher score, but a lower place than another hero.
void CheckRanking(const TitanGameManager& battle) {
    for (const Hero* hero : battle.GetHeroes())
        for (const Hero* other : battle.GetHeroes())
            if (IsRankedTooLow(*hero, *other, battle))
                throw ScriptError{
                    fmt::format("{} has a higher score than {}, but a lower place", hero->Name, other->Name)};
}

void WatchTitans(ScriptWords&) {
    const TitanGameManager& battle = GetBattle();
    while (!battle.IsOver()) {
        CheckTitanCount(battle);
        CheckRanking(battle);
        Script::SimulateGame(Time::Step);
    }
}
const ScriptCommand watch(
    "watch titans",
    "runs to the end of the battle; fails if there is not exactly one titan, or if places differ from the scores",
    WatchTitans);

void CrownHero(ScriptWords& words) {
    const std::vector<Hero*>& heroes = GetBattle().GetHeroes();
    const auto heroIndex = size_t(words.ReadNextNumber());
    if (heroIndex >= heroes.size()) throw ScriptError{"there is no such hero"};
    Hero* newTitan = heroes[heroIndex];
    Hero* currentTitan = GetBattle().GetTitan();
    if (!currentTitan) throw ScriptError{"there is no titan"};
    if (!newTitan->IsTitan) currentTitan->Die(newTitan);
}
const ScriptCommand crown("crown HERO", "makes a hero the titan by killing the current one; 0 is the player",
                          CrownHero);

// Scripts can also compare the index with an operator, such as `titan > 0` for any bot.
ScriptResult CompareTitan(ScriptWords& words) {
    const ScriptWords::Comparison comparison = words.ReadComparison();
    const std::vector<Hero*>& heroes = GetBattle().GetHeroes();
    const auto titan = std::ranges::find(heroes, GetBattle().GetTitan());
    if (titan == heroes.end()) return {false, "no titan"};
    return comparison.Check(double(titan - heroes.begin()));
}
const ScriptCondition titan("titan HERO", "this hero is the titan; 0 is the player", CompareTitan);

// Calculates the number of payments from the player's medals. So the player must not have had any before the battle.
ScriptResult CompareMedals(ScriptWords& words) {
    const ScriptWords::Comparison comparison = words.ReadComparison();
    const Hero& player = *GetBattle().GetHeroes()[0];
    const int placeFromZero = player.Top;
    const LootData& reward = Base::TitanEndGameReward[size_t(placeFromZero)].Reward.front();
    const auto medalsPerPayment = double(reward.GetIdOrAmount());
    return comparison.Check(Save::Titan.Medal / medalsPerPayment);
}
const ScriptCondition medals("medals paid NUMBER",
                             "how many times the player has received the medals for the place in the titan battle",
                             CompareMedals);
}  // namespace
