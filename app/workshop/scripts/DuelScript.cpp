// What scripts say about a duel.
#include "app/workshop/scripts/BeginDuel.h"
#include "engine/script/Script.h"

namespace {
void Begin(ScriptWords& words) {
    int hero = int(words.Number());
    auto strength = float(words.Number());
    int weapon = words.More() ? int(words.Number()) : 0;
    BeginDuel(hero, strength, weapon, words.More() ? int(words.Number()) : -1);
}
const ScriptCommand duel("duel HERO STRENGTH [WEAPON PET]",
                         "begins one against a bot; strength 1 is the player's equal", Begin);

void StopDamage(ScriptWords&) {
    TheDuel();
    for (Hero* hero : Hero::All()) hero->Dmg.Base = 0;
}
const ScriptCommand truce("truce", "nobody of the duel does any damage from now on", StopDamage);

ScriptAnswer HowRoundsWent(ScriptWords& words) {
    std::string went;
    for (auto result : TheDuel().GetData().Player.battleResults) went += (went.empty() ? "" : ",") + NameOf(result);
    return {went == words.Text(), went};
}
const ScriptQuestion rounds("rounds TEXT", "how the duel's rounds went for the player: rounds Win,Lose,None",
                            HowRoundsWent);
}  // namespace
