#pragma once
#include "engine/base/Geometry.h"

namespace Wheel {
// Scrolls what lies under the mouse by so many notches, towards its end; a view of pages turns one.
void Turn(Point at, float notches);
}  // namespace Wheel
