#pragma once
#include "engine/view/GroundLayer.h"

// Places pictures, such as plants or stones, along the edge of a surface.
void PaintFringe(const GroundLayer& layer, const GroundTheme::Surface& surface);
