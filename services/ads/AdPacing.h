#pragma once

namespace AdPacing {

// Counts a completed level. Resets the count when an ad between two levels would be due, but does not show the ad. The
// due time depends on the player's progress, the number of levels, and the time since the last rewarded ad.
void CheckShowAdsFull();

}  // namespace AdPacing
