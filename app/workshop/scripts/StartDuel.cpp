#include "app/workshop/scripts/StartDuel.h"

#include "content/arena/Bot.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"
#include "modes/shared/BotStrength.h"
#include "modes/tournament/duel/Duel.h"

TournamentGameManager& GetDuel() {
    if (!TournamentGameManager::S()) throw ScriptError{"there is no duel"};
    return *TournamentGameManager::S();
}

void StartDuel(const HeroPvpData& opponent) {
    Duel::SetOpponent(opponent);
    Scenes::Load(Duel::SceneName);
    Script::RunFor(.1);
}

void StartDuel(int heroId, float strength, int weaponId, int petId) {
    Strength strengthOfEqual = GetBotStrength(heroId);
    StartDuel({.IdHero = heroId,
               .Name = Base::GetRandomBotName(),
               .Hp = int(strengthOfEqual.Hp * strength),
               .Damage = int(strengthOfEqual.Damage * strength),
               .IdPet = petId,
               .MainWeaponId = weaponId});
}
