#pragma once
#include "engine/view/GroundTheme.h"

// Returns the number of the layer that is visible at this position: the highest surface or paving, or the picture of a
// pond on top of it. Returns -1 if there is only the ground below all layers. The result is a quarter of a world unit
// accurate.
int FindVisibleGroundLayer(const GroundTheme& theme, Point position);
