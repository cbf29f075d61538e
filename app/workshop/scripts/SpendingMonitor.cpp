#include "app/workshop/scripts/SpendingMonitor.h"

#include "app/workshop/scripts/Possessions.h"
#include "engine/base/Format.h"
#include "save/Search.h"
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
      subscription(
          On::PurchaseProcessing.Listen([this](const std::string& product) { startedPurchases += " " + product; })) {}

std::string SpendingMonitor::DescribeNewSpending() {
    const std::map<std::string, double> previousAmounts = std::move(amounts);
    amounts = GetSavedNumbersByPath();
    std::string spending = startedPurchases;
    startedPurchases.clear();
    for (auto& [name, amount] : amounts) {
        const double* previousAmount = FindValue(previousAmounts, name);
        const bool hasDecreased = previousAmount && amount < *previousAmount;
        if (hasDecreased && CountsAsSpending(name))
            spending += Format(" {0}: {1} after {2}", name, amount, *previousAmount);
    }
    return spending;
}
