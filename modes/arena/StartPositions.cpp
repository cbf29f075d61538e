// Where heroes appear in the arena, at the start of the match and after their death.
#include "framework/Draws.h"
#include "modes/arena/PvpGameManager.h"
#include "modes/arena/ZonePvp.h"
#include "save/Tuning.h"

// Spawns the player and all opponents at random start positions.
void PvpGameManager::SpawnHeroes() {
    const std::vector<int> startIndices = GetShuffledPositionIndices();
    SpawnPlayerHero(startIndices.front());
    const std::vector<HeroPvpData> opponents = FillMissingOpponents(Live::ZonePvp.HeroPvpDatas);
    for (size_t i = 0; i < opponents.size(); i++) SpawnOpponent(opponents[i], startIndices.at(i + 1));
}

void PvpGameManager::SpawnPlayerHero(int startPositionIndex) {
    const int nameColorIndex = startPositionIndex;
    AddHeroToRanking(SpawnPlayer(GetStartPosition(startPositionIndex), nameColorIndex));
}

void PvpGameManager::SpawnOpponent(const HeroPvpData& opponent, int startPositionIndex) {
    const int nameColorIndex = startPositionIndex;
    AddHeroToRanking(SpawnBot(opponent, GetStartPosition(startPositionIndex), nameColorIndex));
}

std::vector<int> PvpGameManager::GetShuffledPositionIndices() const {
    std::vector<int> startIndices;
    for (int i = 0; i < GetStartPositionCount(); i++) startIndices.push_back(i);
    MathExtension::Shuffle(startIndices);
    return startIndices;
}

int PvpGameManager::GetRespawnDelay() const { return Tuning().RespawnTime; }

// Bots respawn at a random start position. The player respawns at the start position that is farthest from the place of
// death.
Point PvpGameManager::GetRespawnPosition(const Hero& hero) const {
    return hero.IsPlayer ? GetStartPositionFarthestFrom(hero.Position()) : GetRandomStartPosition();
}

Point PvpGameManager::GetStartPositionFarthestFrom(Point origin) const {
    Point farthest = GetStartPosition(0);
    for (int i = 1; i < GetStartPositionCount(); i++) {
        const Point candidate = GetStartPosition(i);
        if (SquaredDistance(candidate, origin) > SquaredDistance(farthest, origin)) farthest = candidate;
    }
    return farthest;
}
