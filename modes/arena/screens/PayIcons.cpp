#include "modes/arena/screens/PayIcons.h"

#include "panels/rewards/UIRewardItem.h"

void ShowPay(const ArenaPay& pay, Object& parent) {
    constexpr Color gainGreen{.094f, 1, .604f}, lossRed{.988f, .18f, .098f};
    auto show = [&](const LootData& reward, const char* sign, Color color) {
        const CurrencyData& money = *reward.Currency();
        UIRewardItem* icon = UIRewardItem::Spawn(reward, parent, RewardLook::Named);
        icon->SetCurrency(money, sign + std::to_string(money.Value), color);
        icon->txtName->SetTerm("LuckyWheel/" + NameOf(money.Type));
    };
    UIRewardItem::ShowAll({}, parent);
    for (const LootData& gain : pay.Gains) show(gain, "+", gainGreen);
    if (pay.MedalsLost > 0) show({CurrencyType::Medal, pay.MedalsLost}, "-", lossRed);
    UIRewardItem::SpringUp(parent);
}
