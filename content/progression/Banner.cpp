/*
 * Defines the banner tables and rolls draws whose chance depends on the failures before them.
 */
#include "content/progression/Banner.h"

#include "framework/Draws.h"

namespace Base {
Table<int, SBannerEntity> SBanner{"SBanner", &SBannerEntity::Id};
GrowingChance RandomCollection{"RandomCollection"};
GrowingChance RandomSCollection{"RandomSCollection"};
}  // namespace Base

bool RollGrowingChance(const GrowingChance& steps, int& failedRolls) {
    const int step = std::max(failedRolls, 0);
    // With 4 steps the last index is 3, so after 3 failures the draw succeeds without a random
    // roll.
    const bool isGuaranteed = step >= steps.size() - 1;
    const bool hasSucceeded =
        isGuaranteed || MathExtension::RandomInRange(steps[step].Percent / 100, GetPurchaseRandomStream());
    failedRolls = hasSucceeded ? 0 : step + 1;
    return hasSucceeded;
}
