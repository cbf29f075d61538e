#pragma once
#include <functional>

#include "save/player/DailyLimits.h"

// An offer with a daily limit that sells energy, tickets or wheel coins for diamonds or an ad.
struct TopUp {
    DailyLimitSave& Limits;
    const TicketPrices& Prices;
    // Whether `amount` more would exceed the maximum that the player can have.
    std::function<bool(int amount)> IsFull = [](int) { return false; };
    std::function<void(int amount)> Grant;
    std::string SpentToast, FullToast;
    bool GreysOutUsedUp = false;  // whether to grey out a button that has reached its daily limit
    bool ShowsLimit = false;      // shows "2/5" instead of "2 left today"

    // Buys the offer once. Shows a toast if this is not possible.
    void Buy(BuyEnergyType type) const;
};
