#pragma once
#include "services/ads/AdRecords.h"

namespace AdLocation {

// The one placement of a place that the game knows, such as "R_Revive"; for any other text a new one.
Placement GetPlacement(const std::string& location);

}  // namespace AdLocation
