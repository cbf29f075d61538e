#include "app/workshop/scripts/SpendingMonitor.h"

#include "app/workshop/scripts/Possessions.h"
#include "engine/base/Format.h"
#include "services/store/PurchaseService.h"

namespace {
// If the name of a number contains one of these texts, a decrease of the number does not count as spending.
constexpr std::string_view ignoredNames[] = {"General.",   "Hero.Power", "Hero.Skin",    "Hero.Pet",
                                             ".DailyLeft", ".IndexStat", ".BingoTicket", ".CoinWheelOfFortune"};

bool CountsAsSpending(const std::string& name) {
    return std::ranges::none_of(ignoredNames, [&](std::string_view part) { return name.find(part) != name.npos; });
}
}  // namespace

SpendingMonitor::SpendingMonitor()
    : amounts(GetSavedNumbersByPath()),
      subscription(On::PurchaseProcessing.Listen([this](const std::string& product) { purchases += " " + product; })) {}

std::string SpendingMonitor::DescribeNewSpending() {
    std::string spent = std::exchange(purchases, "");
    auto previousAmounts = std::exchange(amounts, GetSavedNumbersByPath());
    for (auto& [name, amount] : amounts) {
        auto previous = previousAmounts.find(name);
        bool hasDecreased = previous != previousAmounts.end() && amount < previous->second;
        if (hasDecreased && CountsAsSpending(name))
            spent += Format(" {0}: {1} after {2}", name, amount, previous->second);
    }
    return spent;
}
