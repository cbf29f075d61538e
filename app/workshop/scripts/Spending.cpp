#include "app/workshop/scripts/Spending.h"

#include "app/workshop/scripts/Possessions.h"
#include "engine/base/Format.h"
#include "services/store/PurchaseService.h"

namespace {
// Numbers that can decrease although the player spends nothing, and the tokens of the wheel and of bingo, which have no
// other use.
constexpr std::string_view noGoods[] = {"General.",   "Hero.Power", "Hero.Skin",    "Hero.Pet",
                                        ".DailyLeft", ".IndexStat", ".BingoTicket", ".CoinWheelOfFortune"};

bool IsGoods(const std::string& name) {
    return std::ranges::none_of(noGoods, [&](std::string_view part) { return name.find(part) != name.npos; });
}
}  // namespace

Spending::Spending()
    : amounts(GetAmounts()),
      listening(On::PurchaseProcessing.Listen([this](const std::string& product) { bought += " " + product; })) {}

std::string Spending::GetNewSpending() {
    std::string spent = std::exchange(bought, "");
    auto before = std::exchange(amounts, GetAmounts());
    for (auto& [name, amount] : amounts)
        if (auto had = before.find(name); had != before.end() && amount < had->second && IsGoods(name))
            spent += Format(" {0}: {1} after {2}", name, amount, had->second);
    return spent;
}
