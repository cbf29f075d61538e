#pragma once
#include <functional>

#include "save/player/DailyLimits.h"

// An offer that sells energy, tickets or wheel coins, for diamonds or for watching an ad. Each payment method has a
// daily limit.
struct TopUp {
    DailyLimitSave* Limits;  // the player's remaining purchases, in the saved game
    const TicketPrices* Prices;
    // Whether the player cannot receive `amount` units, because they would exceed the maximum.
    std::function<bool(int amount)> IsFull = [](int) { return false; };
    std::function<void(int amount)> Grant;
    std::string SpentToast, FullToast;
    bool DisablesButtonAtLimit = false;  // whether to grey out a button that has reached its daily limit
    bool ShowsLimit = false;             // shows "2/5" instead of "2 left today"

    // Buys the offer once, for diamonds or by showing an ad. Shows a toast if this is not possible.
    void Buy(PaymentMethod paymentMethod) const;

private:
    void BuyForDiamonds() const;
    // Grants the offer and reduces the remaining purchases. Does nothing if the daily limit was reached during the ad.
    void GrantIfBelowDailyLimit(PaymentMethod paymentMethod) const;
};
