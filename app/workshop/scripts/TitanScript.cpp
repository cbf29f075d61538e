// Script commands and conditions for the titan battle.
#include <fmt/format.h>

#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "modes/titan/TitanGameManager.h"
#include "save/events/Titan.h"

namespace {
TitanGameManager& GetBattle() {
    if (!TitanGameManager::S()) throw ScriptError{"there is no titan battle"};
    return *TitanGameManager::S();
}

// Throws a script error if the ranking does not match the scores, or if there is not exactly one titan. There is no
// titan while all heroes are dead.
void CheckStep(const TitanGameManager& battle) {
    auto& heroes = battle.GetHeroes();
    auto titans = std::ranges::count_if(heroes, [](const Hero* hero) { return hero->IsTitan; });
    bool isAnyAlive = !std::ranges::all_of(heroes, &Hero::IsDead);
    if (titans != (isAnyAlive ? 1 : 0)) throw ScriptError{fmt::format("there are {} titans", titans)};
    for (const Hero* first : heroes)
        for (const Hero* second : heroes)
            if (battle.GetDataTitan(*first).Score() > battle.GetDataTitan(*second).Score() && first->Top > second->Top)
                throw ScriptError{
                    fmt::format("{} has a higher score than {}, but a lower place", first->Name, second->Name)};
}

void WatchTitans(ScriptWords&) {
    for (const TitanGameManager& battle = GetBattle(); !battle.IsOver();) {
        CheckStep(battle);
        Script::SimulateGame(Time::Step);
    }
}
const ScriptCommand watch(
    "watch titans",
    "runs to the end of the battle; fails if there is not exactly one titan, or if places differ from the scores",
    WatchTitans);

void CrownHero(ScriptWords& words) {
    Hero* hero = GetBattle().GetHeroes().at(size_t(words.ReadNumber()));
    if (!GetBattle().GetTitan()) throw ScriptError{"there is no titan"};
    if (!hero->IsTitan) GetBattle().GetTitan()->Die(hero);
}
const ScriptCommand crown("crown HERO", "makes a hero the titan by killing the current one; 0 is the player",
                          CrownHero);

ScriptResult CompareTitan(ScriptWords& words) {
    auto& heroes = GetBattle().GetHeroes();
    return words.ReadComparison()(double(std::ranges::find(heroes, GetBattle().GetTitan()) - heroes.begin()));
}
const ScriptCondition titan("titan HERO", "this hero is the titan; 0 is the player", CompareTitan);

ScriptResult CompareMedals(ScriptWords& words) {
    auto place = size_t(GetBattle().GetHeroes()[0]->Top);
    auto reward = double(Base::TitanEndGameReward[place].Reward.at(0).GetIdOrAmount());
    return words.ReadComparison()(Save::Titan.Medal / reward);
}
const ScriptCondition medals("medals paid NUMBER",
                             "how many times the player has received the medals for the place in the titan battle",
                             CompareMedals);
}  // namespace
