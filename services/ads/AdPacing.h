#pragma once

namespace AdPacing {

// Counts a completed level. Resets the count when an ad between two levels would be due, but does not show the ad.
void CheckShowAdsFull();

}  // namespace AdPacing
