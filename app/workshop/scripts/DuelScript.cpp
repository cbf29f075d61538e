// What scripts say about a duel.
#include "app/workshop/scripts/StartDuel.h"
#include "engine/script/Script.h"

namespace {
void Begin(ScriptWords& words) {
    int hero = int(words.ReadNumber());
    auto strength = float(words.ReadNumber());
    int weapon = words.HasMore() ? int(words.ReadNumber()) : 0;
    StartDuel(hero, strength, weapon, words.HasMore() ? int(words.ReadNumber()) : -1);
}
const ScriptCommand duel("duel HERO STRENGTH [WEAPON PET]",
                         "begins one against a bot; strength 1 is the player's equal", Begin);

void StopDamage(ScriptWords&) {
    GetDuel();
    for (Hero* hero : Hero::GetAll()) hero->Dmg.Base = 0;
}
const ScriptCommand truce("truce", "nobody of the duel does any damage from now on", StopDamage);

ScriptResult HowRoundsWent(ScriptWords& words) {
    std::string went;
    for (auto result : GetDuel().GetData().Player.battleResults) went += (went.empty() ? "" : ",") + NameOf(result);
    return {went == words.ReadText(), went};
}
const ScriptCondition rounds("rounds TEXT", "how the duel's rounds went for the player: rounds Win,Lose,None",
                             HowRoundsWent);
}  // namespace
