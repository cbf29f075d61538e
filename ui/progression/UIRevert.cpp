// A pop-up that resets the levels of a piece of gear or a pet for diamonds. The player gets back the fragments and a
// part of the coins that the levels have cost. UIResetEquipment and UIRevertPet derive from this class and call
// OfferLevelReset().
#include "ui/progression/UIRevert.h"

#include <cmath>

#include "engine/device/Language.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/player/Hero.h"

COMPONENT(UIRevert, UIBackableView);

namespace {
// Returns the number of tenths. Rounds a half to the even number, so .25 results in 2.
long RoundToTenths(double fraction) { return std::lrint(fraction * 10); }
}  // namespace

void UIRevert::OfferLevelReset(const ResetTerms& terms) {
    const long refundedTenths = RoundToTenths(terms.RefundedFraction);
    refundedItems = {{CurrencyType::Coin, terms.SpentCoins * refundedTenths / 10}, terms.RefundedFragments};
    resetPrice = terms.Price;
    UIRewardItem::ReplaceIcons(refundedItems, *refund);
    tmpRevertDesc->SetText(Tr(explains, terms.RefundedFraction * 100));
    tmpRevertPrice->SetText(std::to_string(resetPrice));
    Show();
}

void UIRevert::ClickRevert() {
    GetPanel<UIConfirm>().Ask(RedYesButton, "Warning", asks, [this] { PayAndResetLevels(); });
}

void UIRevert::PayAndResetLevels() {
    const bool isPaid = Pay({CurrencyType::Diamond, resetPrice});
    if (!isPaid) return;
    Hide();
    ResetLevels();
    Save::Hero.UpdatePower();
    Save::Hero.Save();
    NotifyLevelsReset();
    Rewards::GrantAndShow(refundedItems, "Revert Equipment");
}
