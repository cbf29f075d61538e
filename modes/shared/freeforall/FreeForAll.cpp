// What the battles with several opponents have in common: all heroes are ranked by their points, and dead heroes
// respawn after some time. The derived classes define how heroes earn points, and where they respawn.
#include "modes/shared/freeforall/FreeForAll.h"

#include "framework/Constant.h"
#include "framework/Draws.h"
#include "modes/shared/freeforall/Lobby.h"
#include "save/events/Tournament.h"

FreeForAll* FreeForAll::GetCurrent() { return dynamic_cast<FreeForAll*>(SideBattle::GetCurrent()); }

void FreeForAll::InitBattle(GameMode mode, AbilityTable& abilityTable) {
    SideBattle::InitBattle(mode, abilityTable);
    ShowsNames = true;
    UsesEquipmentSets = false;
    UsesStarLevels = false;
    AllowsSummoning = false;
    PauseStopsBattle = false;
    AllowsFreezing = false;
}

std::vector<HeroPvpData> FreeForAll::FillMissingOpponents(std::vector<HeroPvpData> opponents) const {
    const size_t requiredCount = size_t(GetStartPositionCount() - 1);  // one start position is for the player
    while (opponents.size() < requiredCount) opponents.push_back(Lobby::GetHeroData(Save::Tournament.Point, opponents));
    opponents.resize(requiredCount);
    return opponents;
}

void FreeForAll::AddHeroToRanking(Hero& hero) {
    heroes.push_back(&hero);
    CalculateRank();
}

Color FreeForAll::GetMarkerColor(const Hero& hero) { return Constant::NameColors[size_t(hero.NameColorIndex)]; }

Point FreeForAll::GetRandomStartPosition() const {
    return GetStartPosition(MathExtension::Random(0, GetStartPositionCount() - 1));
}

std::vector<Hero*> FreeForAll::GetRanking() const {
    std::vector<Hero*> ranking = heroes;
    std::ranges::stable_sort(ranking, std::greater(), &Hero::Points);
    return ranking;
}

void FreeForAll::CalculateRank() {
    const std::vector<Hero*> ranking = GetRanking();
    for (int rank = 0; rank < int(ranking.size()); rank++) {
        Hero& hero = *ranking[rank];
        const bool hasNewRank = hero.Top != rank;
        hero.Top = rank;
        if (hasNewRank) OnRankChanged(hero);
    }
}

// Revives the hero after the respawn time, unless the battle is over.
Routine FreeForAll::RespawnAfterDelay(Ref<Hero> hero) {
    for (int secondsLeft = GetRespawnDelay(); secondsLeft > 0; secondsLeft--) {
        if (hero->IsPlayer) secondsToRespawn = secondsLeft;
        co_await Seconds(1);
    }
    if (hero->IsPlayer) secondsToRespawn = 0;
    if (!IsOver()) hero->Revive();
}

void FreeForAll::OnHeroReviving(Hero& hero) {
    hero.Owner().SetWorldPosition(GetRespawnPosition(hero));
    if (auto* bot = dynamic_cast<Bot*>(&hero)) bot->RestartDecisionLoop();
}
