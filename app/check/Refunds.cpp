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

// Checks the prices of a piece of equipment that is fused from one rarity to a higher one.
void CheckRefundAfterFusing(ConsistencyCheck& check, const RarityEntity& oldRarity, const RarityEntity& newRarity) {
    const std::string message =
        "a piece fused from " + GetEnumName(oldRarity.Type) + " and then reset would refund more than it cost";
    const double coinRefundShare = Tuning().RevertEquipmentPercent;
    constexpr double fragmentRefundShare = 1;
    check.Expect(!IsRefundProfitable(oldRarity.Upgrade, newRarity.Upgrade, coinRefundShare),
                 {.Table = "Rarity", .Column = "Upgrade", .Row = {{"Type", newRarity.Type}}}, message);
    check.Expect(!IsRefundProfitable(oldRarity.Fragment, newRarity.Fragment, fragmentRefundShare),
                 {.Table = "Rarity", .Column = "Fragment", .Row = {{"Type", newRarity.Type}}}, message);
}
}  // namespace

void CheckEquipmentRefunds(ConsistencyCheck& check) {
    for (const RarityEntity& oldRarity : Base::Rarity)
        for (const RarityEntity& newRarity : Base::Rarity)
            if (newRarity.Type > oldRarity.Type) CheckRefundAfterFusing(check, oldRarity, newRarity);
}
