// What scripts can ask about the hero that is played.
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"

namespace {
ScriptAnswer StrengthOfHero(ScriptWords& words) {
    std::string what = words.Text();
    auto compare = words.Comparison();
    Player* player = Player::S();
    if (!player) throw ScriptFault{"nobody plays"};
    if (what == "Dmg") return compare(double(player->Dmg));
    if (what == "Hp") return compare(double(player->Hp));
    if (what == "MaxHp") return compare(double(player->MaxHp));
    if (what == "Speed") return compare(double(player->SpeedMove));
    if (what == "Level") return compare(double(player->Level));
    if (what == "Skin") return compare(double(player->Skin));
    throw ScriptFault{"a hero has no " + what};
}
const ScriptQuestion hero("hero Dmg|Hp|MaxHp|Speed|Level|Skin NUMBER", "how strong the hero is just now: hero Dmg = 55",
                          StrengthOfHero);

ScriptAnswer IsImmune(ScriptWords&) {
    bool isImmune = Player::S() && Player::S()->Immune;
    return {isImmune, isImmune ? "an immune hero" : "nobody immune"};
}
const ScriptQuestion immune("immune", "nothing can hurt the hero just now, as while he blinks after a hit", IsImmune);
}  // namespace
