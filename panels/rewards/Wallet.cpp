#include "panels/rewards/Wallet.h"

#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"
#include "panels/rewards/CurrencyBar.h"

COMPONENT(Wallet)

namespace {
// Whether a box is a page, which has an opaque background. Dialogs and tutorials only darken the screen below them.
bool IsPage(Box& box) {
    auto* image = box.GetComponent<Image>();
    return image && image->Fill.Top.A == 1;
}
}  // namespace

void Wallet::Update() {
    bool isRaised =
        std::ranges::any_of(Owner().FindComponentsInChildren<CurrencyBar>(), &CurrencyBar::IsDrawnAbovePanels);
    Box& box = *GetComponent<Box>();
    // Resets the order first. Otherwise, IsCovered() would not find pages that were opened while the row was raised.
    box.Order = DefaultOrder;
    box.Alpha = isRaised || !IsHiddenByPage;
    isCovered = isRaised && (IsHiddenByPage || Screens::IsCovered(Owner()));
    constexpr float cornerY = -18, besideClockY = 143;  // vertical offsets from the normal position
    if (isCovered && Screens::IsCovered(Owner(), IsPage)) ArrangeCountersAtSides(besideClockY);
    else if (IsHiddenByPage) ArrangeCountersAtSides(cornerY);
    else ArrangeCountersInRow();
    if (isRaised) box.Order = TopOrder;
}

void Wallet::ArrangeCountersInRow() {
    back->SetActive(true);
    for (auto* counter : Owner().FindComponentsInChildren<CurrencyBar>()) {
        Box& box = *counter->GetComponent<Box>();
        box.Alpha = 1;
        box.X = box.Y = Box::Unset;
    }
}

// Moves the coin counter to the left and all other counters to the right.
void Wallet::ArrangeCountersAtSides(float y) {
    constexpr float sideOffset = 395;
    back->SetActive(false);
    for (auto* counter : Owner().FindComponentsInChildren<CurrencyBar>()) {
        Box& box = *counter->GetComponent<Box>();
        box.Alpha = counter->IsDrawnAbovePanels();
        box.X = counter->type == CurrencyType::Coin ? -sideOffset : sideOffset;
        box.Y = y;
    }
}
