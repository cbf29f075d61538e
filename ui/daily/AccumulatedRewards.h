#pragma once
#include <optional>

#include "engine/world/Object.h"

// Shows the icons of the idle rewards that have accumulated until now.
class AccumulatedRewards {
public:
    // Updates the icons in `content`, but only once per minute, because rewards accumulate by the minute. Animates the
    // icons at the first call.
    void Show(Object& content);
    // Lets the next call of Show() update and animate the icons in any case.
    void Reset() { shownMinutes.reset(); }

private:
    std::optional<int> shownMinutes;  // empty until the rewards are displayed
};

// Claims the accumulated rewards, if there are any. `shouldDouble` has no effect if the daily limit for doubled rewards
// is reached.
void ClaimAccumulatedRewards(bool shouldDouble);
