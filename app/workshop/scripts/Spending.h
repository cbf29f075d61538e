#pragma once
#include <map>
#include <string>

#include "engine/base/Event.h"

// Watches what the player spends.
class Spending {
public:
    Spending();
    // All that he has less of than when it was last asked, and what he has begun to pay for in money since.
    std::string GetNewSpending();

private:
    std::map<std::string, double> amounts;
    std::string bought;
    Subscription listening;
};
