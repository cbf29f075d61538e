// Script commands and conditions for duels.
#include "app/workshop/scripts/duels/StartDuel.h"
#include "engine/script/Script.h"

namespace {
void StartDuelFromScript(ScriptWords& words) {
    const int heroId = int(words.ReadNextNumber());
    const float opponentStrength = float(words.ReadNextNumber());
    const int weaponId = words.HasMoreWords() ? int(words.ReadNextNumber()) : 0;
    const int petId = words.HasMoreWords() ? int(words.ReadNextNumber()) : NoPet;
    StartDuel(heroId, opponentStrength, weaponId, petId);
}
const ScriptCommand duel("duel HERO STRENGTH [WEAPON PET]",
                         "starts a duel against a bot with this hero; strength 1 equals the player",
                         StartDuelFromScript);

void StopDamage(ScriptWords&) {
    GetDuelGameManager();  // throws an error if there is no duel
    for (Hero* hero : Hero::GetAll()) hero->Dmg.Base = 0;
}
const ScriptCommand truce("truce", "stops all damage in the duel", StopDamage);

ScriptResult CompareRounds(ScriptWords& words) {
    std::string results;
    for (TournamentRoundResult result : GetDuelGameManager().GetBattleData().Player.battleResults) {
        if (!results.empty()) results += ",";
        results += GetEnumName(result);
    }
    const std::string expectedResults = words.ReadNextText();
    return {.IsTrue = results == expectedResults, .Actual = results};
}
const ScriptCondition rounds("rounds TEXT", "the player's results in the duel: rounds Win,Lose,None", CompareRounds);
}  // namespace
