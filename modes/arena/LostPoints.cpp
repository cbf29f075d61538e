#include "modes/arena/LostPoints.h"

#include "save/Tuning.h"

int RoundHalfToEven(float value) { return int(std::nearbyint(value)); }

LostPoints LostPoints::Calculate(int victimPoints, FightType fightType) {
    const bool involvesPlayer = fightType == FightType::PlayerWins || fightType == FightType::PlayerLoses;
    const float lostFraction = involvesPlayer ? Tuning().RatioLosePointPlayer : Tuning().RatioLosePointBot;
    const int lostPoints = RoundHalfToEven(float(victimPoints) * lostFraction);
    switch (fightType) {
        case FightType::PlayerWins:
            return {.Total = lostPoints, .DroppedAsStars = lostPoints};
        case FightType::Simulated:
            return {.Total = lostPoints, .GivenToKiller = lostPoints};
        case FightType::PlayerLoses:
        case FightType::AmongBots:
            break;
    }
    return SplitBetweenKillerAndStars(lostPoints);
}

LostPoints LostPoints::SplitBetweenKillerAndStars(int lostPoints) {
    const float starFraction = Tuning().RatioStarBotKillBot;
    return {.Total = lostPoints,
            .GivenToKiller = RoundHalfToEven(float(lostPoints) * (1 - starFraction)),
            .DroppedAsStars = RoundHalfToEven(float(lostPoints) * starFraction)};
}

std::vector<int> LostPoints::SplitIntoStars(int points, int maxStarCount) {
    std::vector<int> stars(size_t(maxStarCount), points / maxStarCount);
    stars[0] += points % maxStarCount;
    std::erase_if(stars, [](int starPoints) { return starPoints <= 0; });
    return stars;
}
