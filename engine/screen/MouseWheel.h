#pragma once
#include "engine/base/Geometry.h"

namespace MouseWheel {
// Scrolls the view at this position. Positive values scroll towards the end. A MagneticScroll turns one page.
void ScrollAt(Point position, float notches);
}  // namespace MouseWheel
