#include "app/workshop/scripts/BeginDuel.h"

#include "content/arena/Bot.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"
#include "modes/shared/PlayersEqual.h"
#include "modes/tournament/duel/Duel.h"

TournamentGameManager& TheDuel() {
    if (!TournamentGameManager::S()) throw ScriptError{"there is no duel"};
    return *TournamentGameManager::S();
}

void BeginDuel(const HeroPvpData& opponent) {
    Duel::SetOpponent(opponent);
    Scenes::Load(Duel::Scene);
    Script::RunFor(.1);
}

void BeginDuel(int hero, float strength, int weapon, int pet) {
    Strength equal = PlayersEqual(hero);
    BeginDuel({.IdHero = hero,
               .Name = Base::GetRandomBotName(),
               .Hp = int(equal.Hp * strength),
               .Damage = int(equal.Damage * strength),
               .IdPet = pet,
               .MainWeaponId = weapon});
}
