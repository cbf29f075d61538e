#include "app/check/Refunds.h"

#include <numeric>

#include "content/progression/Rarity.h"
#include "save/Tuning.h"

namespace {
int GetTotalCost(const std::vector<int>& prices, int levels) {
    return std::accumulate(prices.begin(), prices.begin() + levels, 0);
}

// Whether fusing a piece of equipment and then resetting it never refunds more than the player has paid. Fusing keeps
// the levels, and a reset refunds `share` of the level prices at the new rarity.
bool IsNeverProfitable(const std::vector<int>& before, const std::vector<int>& after, double share) {
    for (int levels = 1; levels <= int(std::min(before.size(), after.size())); levels++)
        if (share * GetTotalCost(after, levels) > GetTotalCost(before, levels)) return false;
    return true;
}
}  // namespace

void CheckEquipmentRefunds(ConsistencyCheck& check) {
    constexpr double fragmentRefundShare = 1;
    for (auto& before : Base::Rarity)
        for (auto& after : Base::Rarity) {
            if (after.Type <= before.Type) continue;
            std::string message =
                "a piece fused from " + GetEnumName(before.Type) + " and then reset would refund more than it cost";
            check.Expect(IsNeverProfitable(before.Upgrade, after.Upgrade, Tuning().RevertEquipmentPercent),
                         {"Rarity", "Upgrade", {{"Type", after.Type}}}, message);
            check.Expect(IsNeverProfitable(before.Fragment, after.Fragment, fragmentRefundShare),
                         {"Rarity", "Fragment", {{"Type", after.Type}}}, message);
        }
}
