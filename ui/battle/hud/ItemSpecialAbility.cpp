#include "ui/battle/hud/ItemSpecialAbility.h"

COMPONENT(ItemSpecialAbility);

namespace {
constexpr Color availableColor{0, 0, 0}, emptyColor{.9f, .1f, .1f};
}

void ItemSpecialAbility::OnEnable() {
    item = SpecialAbilityZB::FindSpecialItem(Kind);
    Update();
}

void ItemSpecialAbility::Update() {
    if (!item) return;
    imgCooldown->Amount = item->GetCooldownFraction();
    if (item->GetOwnedItemCount() != shownCount) ShowItemCount(item->GetOwnedItemCount());
}

void ItemSpecialAbility::ShowItemCount(int count) {
    shownCount = count;
    txtStack->SetText(std::to_string(count));
    txtStack->Tint = count > 0 ? availableColor : emptyColor;
    AdsIcon->SetActive(count == 0);
}

void ItemSpecialAbility::OnClickUseItem() {
    if (item) item->Active();
}
