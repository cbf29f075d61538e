/*
 * Checks and takes the price of a run, using a ticket before diamonds.
 */
#include "ui/events/spec/EventTicket.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "save/player/User.h"

bool EventTicket::CanPayOrOfferTickets() const {
    const bool hasTicket = GetCount() > 0;
    const bool canBuyTicket = !TopUpPanel.empty();
    if (hasTicket) return true;
    // Opening the pop-up still returns false, because the player has no ticket yet and must try
    // again after buying one.
    if (canBuyTicket) OpenPanel(TopUpPanel);
    else if (GetDiamondPrice) return CanPay({CurrencyType::Diamond, uint64_t(GetDiamondPrice())});
    else ShowToast("You don't have enough resources");
    return false;
}

void EventTicket::PayForRun() const {
    // With neither a ticket nor a diamond price nothing is deducted, hence the required check
    // beforehand.
    if (GetCount() > 0) SpendTicket();
    else if (GetDiamondPrice) ::Pay({CurrencyType::Diamond, uint64_t(GetDiamondPrice())});
    Save::MarkRecordsChanged();
}
