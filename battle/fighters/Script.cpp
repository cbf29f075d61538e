// Commands for the hero in test scripts.
#include "engine/script/Script.h"

#include "battle/fighters/Player.h"
#include "engine/base/Time.h"

namespace {
void Hurt(ScriptWords& words) {
    constexpr int maxAttempts = 100;  // tenths of a second
    for (int i = 0; i < maxAttempts && GetPlayer() && (GetPlayer()->Immune || Time::IsPaused()); i++)
        Script::SimulateGame(.1);
    if (!GetPlayer()) throw ScriptError{"nobody fights"};
    DamageData damage;
    damage.Value = float(words.ReadNextNumber());
    GetPlayer()->Hit(damage);
}
const ScriptCommand hurt("hurt DAMAGE", "hits the hero as soon as the hero can take damage", Hurt);
}  // namespace
