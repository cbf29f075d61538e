/*
 * Derives the stars from the pizza count and the reward from the stars at each call, so both
 * follow later changes of Pizza and Level.
 */
#include "modes/pizza/ZoneBFData.h"

#include <cmath>

#include "save/Tuning.h"

int ZoneBFData::GetPizzasRequiredForStar(int starIndex) const {
    constexpr float tolerance = .001f;  // prevents rounding errors from adding a pizza
    const float fractionForStar = Tuning().Milestones[size_t(starIndex)];
    const float pizzasForAllStars = float(GetDifficultyConfig().Pizza);
    // Rounds up: half of 25 pizzas is 12.5 and requires 13, while a product of 30.000002 still
    // requires 30.
    return int(std::ceil(fractionForStar * pizzasForAllStars - tolerance));
}

int ZoneBFData::GetEarnedStarCount() const {
    const int maxStarCount = int(Tuning().Milestones.size());
    // Counting stops at the first star that is missed, so the milestones must be in ascending
    // order.
    int starCount = 0;
    while (starCount < maxStarCount && Pizza >= GetPizzasRequiredForStar(starCount)) starCount++;
    return starCount;
}

std::vector<LootData> ZoneBFData::GetReward() const {
    switch (GetEarnedStarCount()) {
        case 0:
            return {};
        case 1:
            return GetDifficultyConfig().Reward1;
        case 2:
            return GetDifficultyConfig().Reward2;
        default:
            return GetDifficultyConfig().Reward3;
    }
}
