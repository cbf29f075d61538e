// Script conditions for the player's hero in a battle.
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"

namespace {
double GetHeroValue(const Player& player, const std::string& property) {
    if (property == "Dmg") return player.Dmg;
    if (property == "Hp") return player.Hp;
    if (property == "MaxHp") return player.MaxHp;
    if (property == "Speed") return player.SpeedMove;
    if (property == "Level") return player.Level;
    if (property == "Skin") return player.Skin;
    if (property == "X") return player.Position().X;
    if (property == "Y") return player.Position().Y;
    throw ScriptError{"a hero has no " + property};
}

ScriptResult CompareHeroValue(ScriptWords& words) {
    const std::string property = words.ReadNextText();
    const auto comparison = words.ReadComparison();
    if (!GetPlayer()) throw ScriptError{"there is no battle"};
    return comparison.Check(GetHeroValue(*GetPlayer(), property));
}
const ScriptCondition hero("hero Dmg|Hp|MaxHp|Speed|Level|Skin|X|Y NUMBER",
                           "a current value of the hero: hero Dmg = 55", CompareHeroValue);

ScriptResult IsImmune(ScriptWords&) {
    bool isImmune = GetPlayer() && GetPlayer()->Immune;
    return {isImmune, isImmune ? "an immune hero" : "no immune hero"};
}
const ScriptCondition immune("immune", "the hero cannot take damage at the moment, for example after a hit", IsImmune);
}  // namespace
