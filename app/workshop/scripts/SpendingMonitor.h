#pragma once
#include <map>
#include <string>

#include "engine/base/Event.h"

// Detects when the player spends money, items or currencies of the game.
class SpendingMonitor {
public:
    SpendingMonitor();
    // Returns a description of all amounts that have decreased and all purchases that have started since the last call.
    std::string DescribeNewSpending();

private:
    std::map<std::string, double> previousAmounts;  // all numbers in the player's records at the last call, by path
    std::string purchasesSinceLastCall;             // names of the products
    Subscription subscription;
};
