#pragma once
#include "engine/base/Geometry.h"

namespace MouseWheel {
// Scrolls what lies under the mouse by so many notches, towards its end; a view of pages turns one.
void ScrollAt(Point position, float notches);
}  // namespace MouseWheel
