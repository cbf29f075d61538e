#include "app/workshop/scripts/BeginDuel.h"

#include "content/arena/Bot.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"
#include "modes/shared/PlayersEqual.h"
#include "modes/tournament/duel/Duel.h"

TournamentGameManager& TheDuel() {
    if (!TournamentGameManager::S()) throw ScriptFault{"there is no duel"};
    return *TournamentGameManager::S();
}

void BeginDuel(const HeroPvpData& opponent) {
    Duel::SetOpponent(opponent);
    Scenes::Load(Duel::Scene);
    Script::Run(.1);
}

void BeginDuel(int hero, float strength, int weapon, int pet) {
    Strength equal = PlayersEqual(hero);
    BeginDuel({.IdHero = hero,
               .Name = Base::RandomBotName(),
               .Hp = int(equal.Hp * strength),
               .Damage = int(equal.Damage * strength),
               .IdPet = pet,
               .MainWeaponId = weapon});
}
