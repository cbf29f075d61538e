#include "panels/rewards/Wallet.h"

#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"
#include "panels/rewards/CurrencyBar.h"

COMPONENT(Wallet);

namespace {
// Vertical offsets of counters from their normal position, in pixels.
constexpr float CornerOffset = -18, BesideClockOffset = 143;

// Whether a box is a page, which has an opaque background. Dialogs and tutorials only darken the screen below them.
bool IsPage(Box& box) {
    auto* image = box.GetComponent<Image>();
    return image && image->Fill.Top.A == 1;
}
}  // namespace

void Wallet::Update() {
    const bool isReceivingIcons =
        std::ranges::any_of(Owner().FindComponentsInChildren<CurrencyBar>(), &CurrencyBar::IsDrawnAbovePanels);
    if (isReceivingIcons) RaiseAbovePanels();
    else ShowAtDefaultOrder();
}

void Wallet::ShowAtDefaultOrder() {
    Box& box = *GetComponent<Box>();
    box.Order = DefaultOrder;
    box.Alpha = IsHiddenByPage ? 0 : 1;
    isCovered = false;
    if (IsHiddenByPage) ShowReceivingCountersAtSides(CornerOffset);
    else ArrangeCountersInRow();
}

void Wallet::RaiseAbovePanels() {
    Box& box = *GetComponent<Box>();
    box.Alpha = 1;
    box.Order = DefaultOrder;  // IsCovered() finds only panels that are drawn above the row's current order
    isCovered = IsHiddenByPage || Screens::IsCovered(Owner());
    const bool isCoveredByPage = isCovered && Screens::IsCovered(Owner(), IsPage);
    if (isCoveredByPage) ShowReceivingCountersAtSides(BesideClockOffset);
    else if (IsHiddenByPage) ShowReceivingCountersAtSides(CornerOffset);
    else ArrangeCountersInRow();
    box.Order = TopOrder;
}

void Wallet::ArrangeCountersInRow() {
    back->SetActive(true);
    for (auto* counter : Owner().FindComponentsInChildren<CurrencyBar>()) {
        Box& counterBox = *counter->GetComponent<Box>();
        counterBox.Alpha = 1;
        counterBox.X = Box::Unset;
        counterBox.Y = Box::Unset;
    }
}

// Shows only the counters that receive icons: coins on the left, any other currency on the right.
void Wallet::ShowReceivingCountersAtSides(float verticalOffset) {
    constexpr float sideOffset = 395;  // pixels from the center
    Object& rowBackground = *back;
    rowBackground.SetActive(false);
    for (auto* counter : Owner().FindComponentsInChildren<CurrencyBar>()) {
        Box& counterBox = *counter->GetComponent<Box>();
        const bool isReceivingIcons = counter->IsDrawnAbovePanels();
        const bool isCoinCounter = counter->type == CurrencyType::Coin;
        counterBox.Alpha = isReceivingIcons ? 1 : 0;
        counterBox.X = isCoinCounter ? -sideOffset : sideOffset;
        counterBox.Y = verticalOffset;
    }
}
