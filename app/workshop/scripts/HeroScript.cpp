// Script conditions for the player's hero in a battle.
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"

namespace {
ScriptResult StrengthOfHero(ScriptWords& words) {
    std::string what = words.ReadText();
    auto compare = words.ReadComparison();
    Player* player = Player::S();
    if (!player) throw ScriptError{"nobody plays"};
    if (what == "Dmg") return compare(double(player->Dmg));
    if (what == "Hp") return compare(double(player->Hp));
    if (what == "MaxHp") return compare(double(player->MaxHp));
    if (what == "Speed") return compare(double(player->SpeedMove));
    if (what == "Level") return compare(double(player->Level));
    if (what == "Skin") return compare(double(player->Skin));
    throw ScriptError{"a hero has no " + what};
}
const ScriptCondition hero("hero Dmg|Hp|MaxHp|Speed|Level|Skin NUMBER", "a current value of the hero: hero Dmg = 55",
                           StrengthOfHero);

ScriptResult IsImmune(ScriptWords&) {
    bool isImmune = Player::S() && Player::S()->Immune;
    return {isImmune, isImmune ? "an immune hero" : "nobody immune"};
}
const ScriptCondition immune("immune", "the hero cannot take damage at the moment, for example after a hit", IsImmune);
}  // namespace
