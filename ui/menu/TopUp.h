#pragma once
#include <functional>

#include "save/player/DailyLimits.h"

// An offer that sells energy, tickets or wheel coins, for diamonds or for watching an ad. Each way to pay has a daily
// limit.
struct TopUp {
    DailyLimitSave& Limits;
    const TicketPrices& Prices;
    // Whether the player has no room for `amount` more.
    std::function<bool(int amount)> IsFull = [](int) { return false; };
    std::function<void(int amount)> Grant;
    std::string SpentToast, FullToast;
    bool DisablesButtonAtLimit = false;  // whether to grey out a button that has reached its daily limit
    bool ShowsLimit = false;             // shows "2/5" instead of "2 left today"

    // Buys the offer once, for diamonds or by showing an ad. Shows a toast if this is not possible.
    void Buy(BuyEnergyType paymentMethod) const;
};
