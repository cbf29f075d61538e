#include "app/workshop/scripts/duels/StartDuel.h"

#include "content/arena/Bot.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"
#include "modes/shared/BotStrength.h"
#include "modes/tournament/duel/Duel.h"

TournamentGameManager& GetDuelGameManager() {
    if (!TournamentGameManager::GetCurrent()) throw ScriptError{"there is no duel"};
    return *TournamentGameManager::GetCurrent();
}

void StartDuel(const HeroPvpData& opponent) {
    Duel::SetOpponent(opponent);
    Scenes::Load(Duel::SceneName);
    Script::SimulateGame(.1);
}

void StartDuel(int heroId, float opponentStrength, int weaponId, int petId) {
    const BotStats equalStats = GetBotStatsMatchingPlayer(heroId);
    StartDuel({.IdHero = heroId,
               .Name = Base::GetRandomBotName(),
               .Hp = int(equalStats.Hp * opponentStrength),
               .Damage = int(equalStats.Damage * opponentStrength),
               .IdPet = petId,
               .MainWeaponId = weaponId});
}
