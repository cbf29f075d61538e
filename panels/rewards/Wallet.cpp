#include "panels/rewards/Wallet.h"

#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"
#include "panels/rewards/CurrencyBar.h"

COMPONENT(Wallet);

namespace {
// Whether a box is a page, which has an opaque background. Dialogs and tutorials only darken the screen below them.
bool IsPage(Box& box) {
    auto* image = box.GetComponent<Image>();
    return image && image->Fill.Top.A == 1;
}
}  // namespace

void Wallet::Update() {
    const bool isRaised =
        std::ranges::any_of(Owner().FindComponentsInChildren<CurrencyBar>(), &CurrencyBar::IsDrawnAbovePanels);
    const bool isVisible = isRaised || !IsHiddenByPage;
    Box& box = *GetComponent<Box>();
    box.Alpha = isVisible ? 1 : 0;
    // Restores the normal drawing order before the search for panels that cover the row. Otherwise, the search would
    // not find panels that were opened while the row was raised.
    box.Order = DefaultOrder;
    isCovered = isRaised && (IsHiddenByPage || Screens::IsCovered(Owner()));
    const bool isCoveredByPage = isCovered && Screens::IsCovered(Owner(), IsPage);
    ArrangeCounters(isCoveredByPage);
    if (isRaised) box.Order = TopOrder;
}

void Wallet::ArrangeCounters(bool isCoveredByPage) {
    // Vertical offsets from the normal position, in pixels.
    constexpr float cornerOffset = -18, besideClockOffset = 143;
    if (isCoveredByPage) ArrangeCountersAtSides(besideClockOffset);
    else if (IsHiddenByPage) ArrangeCountersAtSides(cornerOffset);
    else ArrangeCountersInRow();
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

// Moves the coin counter to the left and all other counters to the right.
void Wallet::ArrangeCountersAtSides(float verticalOffset) {
    constexpr float sideOffset = 395;  // pixels from the center
    back->SetActive(false);
    for (auto* counter : Owner().FindComponentsInChildren<CurrencyBar>()) {
        Box& counterBox = *counter->GetComponent<Box>();
        const bool isLeftCounter = counter->type == CurrencyType::Coin;
        counterBox.Alpha = counter->IsDrawnAbovePanels() ? 1 : 0;
        counterBox.X = isLeftCounter ? -sideOffset : sideOffset;
        counterBox.Y = verticalOffset;
    }
}
