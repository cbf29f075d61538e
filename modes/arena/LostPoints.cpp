#include "modes/arena/LostPoints.h"

#include "save/Tuning.h"

int RoundHalfToEven(float value) { return int(std::nearbyint(value)); }

LostPoints LostPoints::Calculate(int victimPoints, FightType fightType) {
    const GameConfig& tuning = Tuning();
    bool involvesPlayer = fightType == FightType::PlayerWins || fightType == FightType::PlayerLoses;
    int lost = RoundHalfToEven(float(victimPoints) *
                               (involvesPlayer ? tuning.RatioLosePointPlayer : tuning.RatioLosePointBot));
    if (fightType == FightType::Simulated) return {.Total = lost, .ToKiller = lost};
    if (fightType == FightType::PlayerWins) return {.Total = lost, .AsStars = lost};
    return {.Total = lost,
            .ToKiller = RoundHalfToEven(float(lost) * (1 - tuning.RatioStarBotKillBot)),
            .AsStars = RoundHalfToEven(float(lost) * tuning.RatioStarBotKillBot)};
}

std::vector<int> LostPoints::SplitIntoStars(int points, int maxStarCount) {
    std::vector<int> stars(size_t(maxStarCount), points / maxStarCount);
    stars[0] += points % maxStarCount;
    std::erase_if(stars, [](int starPoints) { return starPoints <= 0; });
    return stars;
}
