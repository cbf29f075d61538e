#include "modes/pizza/ZoneBFData.h"

#include <cmath>

#include "save/Tuning.h"

int ZoneBFData::GetPizzasForStar(int starIndex) const {
    constexpr float tolerance = .001f;  // prevents rounding errors from adding a pizza
    return int(std::ceil(Tuning().Milestones[size_t(starIndex)] * float(GetEntity().Pizza) - tolerance));
}

int ZoneBFData::GetStarCount() const {
    int stars = 0;
    while (stars < int(Tuning().Milestones.size()) && Pizza >= GetPizzasForStar(stars)) stars++;
    return stars;
}

std::vector<LootData> ZoneBFData::GetReward() const {
    switch (GetStarCount()) {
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
