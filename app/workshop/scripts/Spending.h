#pragma once
#include <map>
#include <string>

#include "engine/base/Event.h"

// Detects what the player spends.
class Spending {
public:
    Spending();
    // Returns a description of all amounts that have decreased and all purchases that have started since the last call.
    std::string GetNewSpending();

private:
    std::map<std::string, double> amounts;
    std::string purchases;
    Subscription subscription;
};
