#pragma once
#include <functional>

#include "save/player/DailyLimits.h"

// Something that can be had again so many times a day, for diamonds or for an ad: energy, tickets, the wheel's coins.
struct TopUp {
    DailyLimitSave& Limits;
    const TicketPrices& Prices;
    std::function<bool(int amount)> IsFull = [](int) { return false; };  // he may not hold that much more
    std::function<void(int amount)> Grant;
    std::string SpentToast, FullToast;
    bool GreysOutUsedUp = false;  // the button of a way that is used up for today
    bool ShowsLimit = false;      // "2/5" in place of "2 left today"

    // Buys once in that way, or says why not.
    void Buy(BuyEnergyType type) const;
};
