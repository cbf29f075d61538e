#pragma once
#include <map>
#include <string>

#include "engine/base/Event.h"

// Detects what the player spends.
class SpendingMonitor {
public:
    SpendingMonitor();
    // Returns a description of all amounts that have decreased and all purchases that have started since the last call.
    std::string DescribeNewSpending();

private:
    std::map<std::string, double> amounts;
    std::string purchases;
    Subscription subscription;
};
