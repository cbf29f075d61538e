#include "ui/events/spec/EventTicket.h"

#include "panels/UISceneLoader.h"
#include "panels/dialogs/Tell.h"
#include "save/player/User.h"

bool EventTicket::Ask() const {
    if (Count() > 0) return true;
    if (!TopUp.empty()) {
        UISceneLoader::S().LoadUI(TopUp);
        return false;
    }
    if (Diamonds && Save::User.HasCurrency(CurrencyType::Diamond, uint64_t(Diamonds()))) return true;
    Tell(Diamonds ? "You don't have enough diamond" : "You don't have enough resources");
    return false;
}

void EventTicket::Pay() const {
    if (Count() > 0) Spend();
    else if (Diamonds) Save::User.SubtractCurrency(CurrencyType::Diamond, uint64_t(Diamonds()));
    Save::User.Save();  // and with it the event's own record
}
