#include "panels/rewards/Wallet.h"

#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"
#include "panels/rewards/CurrencyBar.h"

COMPONENT(Wallet)

namespace {
// Dialogs and lessons only dim what lies below.
bool IsPage(Box& box) {
    auto* image = box.Get<Image>();
    return image && image->Fill.Top.A == 1;
}
}  // namespace

void Wallet::Update() {
    bool isRaised = std::ranges::any_of(Owner().FindAllInChildren<CurrencyBar>(), &CurrencyBar::IsAbovePanels);
    Box& box = *Get<Box>();
    box.Order = DefaultOrder;  // a page may open while it is up: what would cover it then?
    box.Alpha = isRaised || !IsHiddenByPage;
    isCovered = isRaised && (IsHiddenByPage || Screens::IsCovered(Owner()));
    constexpr float inCorners = -18, besideClock = 143;  // from where they stand in a row
    if (isCovered && Screens::IsCovered(Owner(), IsPage)) ArrangeAtSides(besideClock);
    else if (IsHiddenByPage) ArrangeAtSides(inCorners);
    else ArrangeInRow();
    if (isRaised) box.Order = TopOrder;
}

void Wallet::ArrangeInRow() {
    back->SetActive(true);
    for (auto* counter : Owner().FindAllInChildren<CurrencyBar>()) {
        Box& box = *counter->Get<Box>();
        box.Alpha = 1;
        box.X = box.Y = Box::Unset;
    }
}

// Coins to the left, what else there is to the right.
void Wallet::ArrangeAtSides(float y) {
    constexpr float aside = 395;
    back->SetActive(false);
    for (auto* counter : Owner().FindAllInChildren<CurrencyBar>()) {
        Box& box = *counter->Get<Box>();
        box.Alpha = counter->IsAbovePanels();
        box.X = counter->type == CurrencyType::Coin ? -aside : aside;
        box.Y = y;
    }
}
