#pragma once

namespace AdPacing {

// Counts a level that the player goes on from. The count begins anew where an ad between two levels would be due: far
// enough into the campaign, after enough levels, and not soon after a rewarded one. No such ad is shown.
void CheckShowAdsFull();

}  // namespace AdPacing
