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

std::string DescribeDecreases(const std::map<std::string, double>& previousAmounts,
                              const std::map<std::string, double>& currentAmounts) {
    std::string description;
    for (auto& [name, currentAmount] : currentAmounts) {
        const double* previousAmount = FindValue(previousAmounts, name);
        const bool hasDecreased = previousAmount && currentAmount < *previousAmount;
        if (hasDecreased && CountsAsSpending(name))
            description += Format(" {0}: {1} after {2}", name, currentAmount, *previousAmount);
    }
    return description;
}
}  // namespace

SpendingMonitor::SpendingMonitor()
    : previousAmounts(GetSavedNumbersByFieldPath()),
      subscription(On::PurchaseProcessing.Listen(
          [this](const std::string& product) { purchasesSinceLastCall += " " + product; })) {}

std::string SpendingMonitor::DescribeNewSpending() {
    std::map<std::string, double> currentAmounts = GetSavedNumbersByFieldPath();
    const std::string newSpending = purchasesSinceLastCall + DescribeDecreases(previousAmounts, currentAmounts);
    purchasesSinceLastCall.clear();
    previousAmounts = std::move(currentAmounts);
    return newSpending;
}
