#include "ui/events/spec/EventTicket.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/Tell.h"
#include "panels/rewards/Pay.h"
#include "save/player/User.h"

bool EventTicket::Ask() const {
    if (Count() > 0) return true;
    if (!TopUp.empty()) {
        UISceneLoader::S().LoadUI(TopUp);
        return false;
    }
    if (Diamonds) return CanPay({CurrencyType::Diamond, uint64_t(Diamonds())});
    Tell("You don't have enough resources");
    return false;
}

void EventTicket::Pay() const {
    if (Count() > 0) Spend();
    else if (Diamonds) ::Pay({CurrencyType::Diamond, uint64_t(Diamonds())});
    Save::MarkChanged();
}
