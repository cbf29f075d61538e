#include "modes/arena/screens/RewardIcons.h"

#include "panels/rewards/UIRewardItem.h"

void CreateArenaRewardIcons(const ArenaReward& arenaReward, Object& parent) {
    constexpr Color gainGreen{.094f, 1, .604f}, lossRed{.988f, .18f, .098f};
    auto show = [&](const LootData& reward, const char* sign, Color color) {
        const CurrencyData& money = *reward.AsCurrency();
        UIRewardItem* icon = UIRewardItem::Spawn(reward, parent, RewardLook::Named);
        icon->SetCurrency(money, sign + std::to_string(money.Value), color);
        icon->txtName->SetTerm("LuckyWheel/" + GetEnumName(money.Type));
    };
    UIRewardItem::ReplaceIcons({}, parent);
    for (const LootData& gain : arenaReward.Gains) show(gain, "+", gainGreen);
    if (arenaReward.MedalsLost > 0) show({CurrencyType::Medal, arenaReward.MedalsLost}, "-", lossRed);
    UIRewardItem::AnimateIcons(parent);
}
