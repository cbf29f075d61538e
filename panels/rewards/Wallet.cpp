// The row of currency counters at the top of the menu. While icons of a reward fly into a counter, the row moves
// above the panels that would cover it.
#include "panels/rewards/Wallet.h"

#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"
#include "panels/rewards/CurrencyBar.h"

COMPONENT(Wallet);

namespace {
// Vertical offsets of counters from their normal position, in pixels.
constexpr float CornerOffset = -18, BelowPageTitleOffset = 143;

// Whether a box is a page, which has an opaque background. Dialogs and tutorials only darken the screen below them.
bool IsPage(Box& box) {
    auto* image = box.GetComponent<Image>();
    return image && image->Fill.Top.A == 1;
}
}  // namespace

void Wallet::Update() {
    const bool isShowingGain =
        std::ranges::any_of(Owner().FindComponentsInChildren<CurrencyBar>(), &CurrencyBar::IsShowingGain);
    Box& box = *GetComponent<Box>();
    box.Alpha = isShowingGain || !IsSwitchedOff ? 1 : 0;
    box.Order = DefaultOrder;
    // At its default order, the row is below all open panels.
    const bool isCoveredByPanel = isShowingGain && Screens::IsCovered(Owner());
    const bool isCoveredByPage = isCoveredByPanel && Screens::IsCovered(Owner(), IsPage);
    if (isShowingGain) box.Order = TopOrder;
    ignoresTouches = isShowingGain && (isCoveredByPanel || IsSwitchedOff);

    if (isCoveredByPage) ShowOnlyGrowingCurrencies(BelowPageTitleOffset);
    else if (IsSwitchedOff) ShowOnlyGrowingCurrencies(CornerOffset);
    else ArrangeCurrencyBarsInRow();
}

void Wallet::ArrangeCurrencyBarsInRow() {
    back->SetActive(true);
    for (auto* counter : Owner().FindComponentsInChildren<CurrencyBar>()) {
        Box& counterBox = *counter->GetComponent<Box>();
        counterBox.Alpha = 1;
        counterBox.X = Box::Unset;
        counterBox.Y = Box::Unset;
    }
}

// Shows only the counters of currencies that the player is gaining. The coin counter is on the left. All other counters
// share the position on the right, because a reward rarely contains two other currencies.
void Wallet::ShowOnlyGrowingCurrencies(float verticalOffset) {
    constexpr float leftSide = -395, rightSide = 395;  // pixels from the center
    back->SetActive(false);
    for (auto* counter : Owner().FindComponentsInChildren<CurrencyBar>()) {
        Box& counterBox = *counter->GetComponent<Box>();
        counterBox.Alpha = counter->IsShowingGain() ? 1 : 0;
        counterBox.X = counter->type == CurrencyType::Coin ? leftSide : rightSide;
        counterBox.Y = verticalOffset;
    }
}
