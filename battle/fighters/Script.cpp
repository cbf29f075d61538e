#include "engine/script/Script.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"

namespace {

const ScriptCommand hurt("hurt DAMAGE", "hits the player as soon as he can be hurt", [](ScriptWords& words) {
    for (int i = 0; i < 100 && Player::S() && (Player::S()->Immune || Time::Stopped()); i++) Script::Run(.1);
    if (!Player::S()) throw ScriptFault{"nobody fights"};
    DamageData damage;
    damage.Value = float(words.Number());
    Player::S()->Hit(damage);
});

}  // namespace
