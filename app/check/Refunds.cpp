#include "app/check/Refunds.h"

#include <numeric>

#include "content/progression/Rarity.h"
#include "save/Tuning.h"

namespace {
int GetTotalCost(const std::vector<int>& pricesByLevel, int levelCount) {
    return std::accumulate(pricesByLevel.begin(), pricesByLevel.begin() + levelCount, 0);
}

// Whether a player can make a profit by fusing a piece of equipment and then resetting it. Fusing keeps the levels, and
// a reset refunds `refundShare` of the level prices at the new rarity.
bool IsRefundProfitable(const std::vector<int>& paidPrices, const std::vector<int>& refundedPrices,
                        double refundShare) {
    const int maxLevelCount = int(std::min(paidPrices.size(), refundedPrices.size()));
    for (int levelCount = 1; levelCount <= maxLevelCount; levelCount++) {
        const double refund = refundShare * GetTotalCost(refundedPrices, levelCount);
        if (refund > GetTotalCost(paidPrices, levelCount)) return true;
    }
    return false;
}

// A reset refunds these fractions of the upgrade costs.
double GetCoinRefundShare() { return Tuning().RevertEquipmentPercent; }
constexpr double FragmentRefundShare = 1;

// Reports an error if players can make a profit by fusing a piece of equipment to `newRarity` and then resetting it.
void CheckRefundAfterFusing(ConsistencyCheck& check, const RarityEntity& oldRarity, const RarityEntity& newRarity) {
    const std::string message =
        "a piece fused from " + GetEnumName(oldRarity.Type) + " and then reset would refund more than it cost";
    const std::vector<int>& oldCoinPrices = oldRarity.Upgrade;
    const std::vector<int>& newCoinPrices = newRarity.Upgrade;
    const std::vector<int>& oldFragmentPrices = oldRarity.Fragment;
    const std::vector<int>& newFragmentPrices = newRarity.Fragment;
    check.Expect(!IsRefundProfitable(oldCoinPrices, newCoinPrices, GetCoinRefundShare()),
                 {.Table = "Rarity", .Column = "Upgrade", .Row = {{"Type", newRarity.Type}}}, message);
    check.Expect(!IsRefundProfitable(oldFragmentPrices, newFragmentPrices, FragmentRefundShare),
                 {.Table = "Rarity", .Column = "Fragment", .Row = {{"Type", newRarity.Type}}}, message);
}
}  // namespace

void CheckEquipmentRefunds(ConsistencyCheck& check) {
    for (const RarityEntity& oldRarity : Base::Rarity)
        for (const RarityEntity& newRarity : Base::Rarity)
            if (newRarity.Type > oldRarity.Type) CheckRefundAfterFusing(check, oldRarity, newRarity);
}
