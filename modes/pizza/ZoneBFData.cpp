#include "modes/pizza/ZoneBFData.h"

#include <cmath>

#include "save/Tuning.h"

int ZoneBFData::PizzaFor(int star) const {
    constexpr float slack = .001f;  // a share that comes out even is not rounded up for its last bit
    return int(std::ceil(Tuning().Milestones[size_t(star)] * float(Entity().Pizza) - slack));
}

int ZoneBFData::Stars() const {
    int stars = 0;
    while (stars < int(Tuning().Milestones.size()) && Pizza >= PizzaFor(stars)) stars++;
    return stars;
}

std::vector<LootData> ZoneBFData::Reward() const {
    switch (Stars()) {
        case 0:
            return {};
        case 1:
            return Entity().Reward1;
        case 2:
            return Entity().Reward2;
        default:
            return Entity().Reward3;
    }
}
