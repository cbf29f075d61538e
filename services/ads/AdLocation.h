#pragma once
#include "services/ads/AdRecords.h"

namespace AdLocation {

// Returns the shared placement of a known location, such as "R_Revive", or a new placement for any other text.
Placement GetPlacement(const std::string& placementName);

}  // namespace AdLocation
