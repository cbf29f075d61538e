#include "modes/pizza/ZoneBFData.h"

#include <cmath>

#include "save/Tuning.h"

int ZoneBFData::GetPizzasRequiredForStar(int starIndex) const {
    constexpr float tolerance = .001f;  // prevents rounding errors from adding a pizza
    return int(std::ceil(Tuning().Milestones[size_t(starIndex)] * float(GetEntity().Pizza) - tolerance));
}

int ZoneBFData::GetEarnedStarCount() const {
    int stars = 0;
    while (stars < int(Tuning().Milestones.size()) && Pizza >= GetPizzasRequiredForStar(stars)) stars++;
    return stars;
}

std::vector<LootData> ZoneBFData::GetReward() const {
    switch (GetEarnedStarCount()) {
        case 0:
            return {};
        case 1:
            return GetEntity().Reward1;
        case 2:
            return GetEntity().Reward2;
        default:
            return GetEntity().Reward3;
    }
}
