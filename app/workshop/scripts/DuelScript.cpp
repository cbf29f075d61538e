// Script commands and conditions for duels.
#include "app/workshop/scripts/StartDuel.h"
#include "engine/script/Script.h"

namespace {
void StartDuelFromScript(ScriptWords& words) {
    int hero = int(words.ReadNumber());
    auto strength = float(words.ReadNumber());
    int weapon = words.HasMoreWords() ? int(words.ReadNumber()) : 0;
    StartDuel(hero, strength, weapon, words.HasMoreWords() ? int(words.ReadNumber()) : -1);
}
const ScriptCommand duel("duel HERO STRENGTH [WEAPON PET]",
                         "starts a duel against a bot with this hero; strength 1 equals the player",
                         StartDuelFromScript);

void StopDamage(ScriptWords&) {
    GetCurrentDuel();
    for (Hero* hero : Hero::GetAll()) hero->Dmg.Base = 0;
}
const ScriptCommand truce("truce", "stops all damage in the duel", StopDamage);

ScriptResult CompareRounds(ScriptWords& words) {
    std::string results;
    for (auto result : GetCurrentDuel().GetBattleData().Player.battleResults)
        results += (results.empty() ? "" : ",") + GetEnumName(result);
    return {results == words.ReadText(), results};
}
const ScriptCondition rounds("rounds TEXT", "the player's results in the duel: rounds Win,Lose,None", CompareRounds);
}  // namespace
