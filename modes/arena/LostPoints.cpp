#include "modes/arena/LostPoints.h"

#include "save/Tuning.h"

int RoundHalfToEven(float value) { return int(std::nearbyint(value)); }

float LostPoints::GetLostFraction(FightType fightType) {
    const bool involvesPlayer = fightType == FightType::PlayerWins || fightType == FightType::PlayerLoses;
    return involvesPlayer ? Tuning().RatioLosePointPlayer : Tuning().RatioLosePointBot;
}

LostPoints LostPoints::Calculate(int victimPoints, FightType fightType) {
    const int lostPoints = RoundHalfToEven(float(victimPoints) * GetLostFraction(fightType));
    const bool playerCollectsStars = fightType == FightType::PlayerWins;
    if (playerCollectsStars) return {.Total = lostPoints, .DroppedAsStars = lostPoints};
    const bool isOutsideOfScreen = fightType == FightType::Simulated;
    if (isOutsideOfScreen) return {.Total = lostPoints, .GivenToKiller = lostPoints};
    return SplitIntoKillerShareAndDrops(lostPoints);
}

LostPoints LostPoints::SplitIntoKillerShareAndDrops(int lostPoints) {
    const float starFraction = Tuning().RatioStarBotKillBot;
    return {.Total = lostPoints,
            .GivenToKiller = RoundHalfToEven(float(lostPoints) * (1 - starFraction)),
            .DroppedAsStars = RoundHalfToEven(float(lostPoints) * starFraction)};
}

std::vector<int> LostPoints::SplitPointsAcrossStars(int points, int maxStarCount) {
    std::vector<int> stars(size_t(maxStarCount), points / maxStarCount);
    stars[0] += points % maxStarCount;
    std::erase_if(stars, [](int starPoints) { return starPoints <= 0; });
    return stars;
}
