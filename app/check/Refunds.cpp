#include "app/check/Refunds.h"

#include <numeric>

#include "content/progression/Rarity.h"
#include "save/Tuning.h"

namespace {
int CostOf(const std::vector<int>& prices, int levels) {
    return std::accumulate(prices.begin(), prices.begin() + levels, 0);
}

// Fusing raises a piece's rarity for free and keeps its levels, and a reset refunds `share` of the level prices at the
// new rarity. Returns whether this refund never exceeds the price paid.
bool EarnsNothing(const std::vector<int>& before, const std::vector<int>& after, double share) {
    for (int levels = 1; levels <= int(std::min(before.size(), after.size())); levels++)
        if (share * CostOf(after, levels) > CostOf(before, levels)) return false;
    return true;
}
}  // namespace

void CheckRefunds(ConsistencyCheck& check) {
    constexpr double allFragments = 1;
    for (auto& before : Base::Rarity)
        for (auto& after : Base::Rarity) {
            if (after.Type <= before.Type) continue;
            std::string wrong = "fused from " + NameOf(before.Type) + " and reset, gear would bring more than it cost";
            check.Expect(EarnsNothing(before.Upgrade, after.Upgrade, Tuning().RevertEquipmentPercent),
                         {"Rarity", "Upgrade", {{"Type", after.Type}}}, wrong);
            check.Expect(EarnsNothing(before.Fragment, after.Fragment, allFragments),
                         {"Rarity", "Fragment", {{"Type", after.Type}}}, wrong);
        }
}
