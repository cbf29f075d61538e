// Script commands and conditions for the titan battle.
#include <fmt/format.h>

#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "modes/titan/TitanGameManager.h"
#include "save/events/Titan.h"

namespace {
TitanGameManager& TheBattle() {
    if (!TitanGameManager::S()) throw ScriptError{"there is no titan battle"};
    return *TitanGameManager::S();
}

// Fails unless there is exactly one titan while any hero lives, and the places match the scores.
void CheckStep(const TitanGameManager& battle) {
    auto& heroes = battle.GetHeroes();
    auto titans = std::ranges::count_if(heroes, [](const Hero* hero) { return hero->IsTitan; });
    bool isAnyAlive = !std::ranges::all_of(heroes, &Hero::IsDead);
    if (titans != (isAnyAlive ? 1 : 0)) throw ScriptError{fmt::format("there are {} titans", titans)};
    for (const Hero* one : heroes)
        for (const Hero* other : heroes)
            if (battle.GetDataTitan(*one).Score() > battle.GetDataTitan(*other).Score() && one->Top > other->Top)
                throw ScriptError{fmt::format("{} stands behind {}", one->Name, other->Name)};
}

void WatchTitans(ScriptWords&) {
    for (const TitanGameManager& battle = TheBattle(); !battle.IsOver();) {
        CheckStep(battle);
        Script::RunFor(Time::Step);
    }
}
const ScriptCommand watch(
    "watch titans",
    "runs to the end of the battle; fails if there is not exactly one titan, or if places differ from the scores",
    WatchTitans);

void Crown(ScriptWords& words) {
    Hero* heir = TheBattle().GetHeroes().at(size_t(words.ReadNumber()));
    if (!TheBattle().GetTitan()) throw ScriptError{"nobody is the titan"};
    if (!heir->IsTitan) TheBattle().GetTitan()->Die(heir);
}
const ScriptCommand crown("crown HERO", "makes a hero the titan by killing the current one; 0 is the player", Crown);

ScriptResult NumberOfTitan(ScriptWords& words) {
    auto& heroes = TheBattle().GetHeroes();
    return words.ReadComparison()(double(std::ranges::find(heroes, TheBattle().GetTitan()) - heroes.begin()));
}
const ScriptCondition titan("titan HERO", "this hero is the titan; 0 is the player", NumberOfTitan);

ScriptResult MedalsPaid(ScriptWords& words) {
    auto place = size_t(TheBattle().GetHeroes()[0]->Top);
    auto prize = double(Base::TitanEndGameReward[place].Reward.at(0).Number());
    return words.ReadComparison()(Save::Titan.Medal / prize);
}
const ScriptCondition medals("medals paid NUMBER",
                             "how many times the player has received the medals for the place in the titan battle",
                             MedalsPaid);
}  // namespace
