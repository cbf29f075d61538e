#pragma once

namespace AdPacing {

// Counts a completed level. Resets the count when an ad between two levels would be due, which depends on the player's
// progress, the number of levels, and the time since the last rewarded ad. The game does not show such ads.
void CheckShowAdsFull();

}  // namespace AdPacing
