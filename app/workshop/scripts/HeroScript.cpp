// Script conditions for the player's hero in a battle.
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"

namespace {
ScriptResult CompareHeroValue(ScriptWords& words) {
    std::string property = words.ReadText();
    auto compare = words.ReadComparison();
    Player* player = Player::S();
    if (!player) throw ScriptError{"there is no battle"};
    if (property == "Dmg") return compare(double(player->Dmg));
    if (property == "Hp") return compare(double(player->Hp));
    if (property == "MaxHp") return compare(double(player->MaxHp));
    if (property == "Speed") return compare(double(player->SpeedMove));
    if (property == "Level") return compare(double(player->Level));
    if (property == "Skin") return compare(double(player->Skin));
    throw ScriptError{"a hero has no " + property};
}
const ScriptCondition hero("hero Dmg|Hp|MaxHp|Speed|Level|Skin NUMBER", "a current value of the hero: hero Dmg = 55",
                           CompareHeroValue);

ScriptResult IsImmune(ScriptWords&) {
    bool isImmune = Player::S() && Player::S()->Immune;
    return {isImmune, isImmune ? "an immune hero" : "no immune hero"};
}
const ScriptCondition immune("immune", "the hero cannot take damage at the moment, for example after a hit", IsImmune);
}  // namespace
