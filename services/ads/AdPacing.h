#pragma once

namespace AdPacing {

// Counts a completed level in the saved game. Resets the count when an ad between two levels is due. Despite its name,
// this function shows no ads, because players only see ads that they watch for a reward.
void CheckShowAdsFull();

}  // namespace AdPacing
