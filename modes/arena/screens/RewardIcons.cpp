#include "modes/arena/screens/RewardIcons.h"

#include "panels/rewards/UIRewardItem.h"

namespace {
void CreateIcon(const CurrencyData& currency, Object& parent, const std::string& amountText, Color textColor) {
    UIRewardItem* icon = UIRewardItem::Spawn(currency, parent, RewardLook::Named);
    icon->ShowCurrencyWithText(currency, amountText, textColor);
    icon->txtName->SetTerm("LuckyWheel/" + GetEnumName(currency.Type));
}

void CreateGainIcon(const CurrencyData& gain, Object& parent) {
    constexpr Color green{.094f, 1, .604f};
    CreateIcon(gain, parent, "+" + std::to_string(gain.Value), green);
}

void CreateLossIcon(const CurrencyData& loss, Object& parent) {
    constexpr Color red{.988f, .18f, .098f};
    CreateIcon(loss, parent, "-" + std::to_string(loss.Value), red);
}
}  // namespace

void CreateArenaRewardIcons(const ArenaReward& arenaReward, Object& parent) {
    const std::vector<LootData> noRewards;
    UIRewardItem::ReplaceIcons(noRewards, parent);
    for (const LootData& gain : arenaReward.Gains) CreateGainIcon(*gain.AsCurrency(), parent);
    if (arenaReward.MedalsLost > 0) CreateLossIcon({CurrencyType::Medal, arenaReward.MedalsLost}, parent);
    UIRewardItem::AnimateIcons(parent);
}
