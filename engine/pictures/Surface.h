#pragma once
#include <optional>

#include "engine/pictures/Bitmap.h"

struct SDL_Surface;

// Copies an SDL surface in any pixel format to a bitmap. `alphaFormat` is the format of the surface's colors. Returns
// nullopt on failure.
std::optional<Bitmap> ToBitmap(SDL_Surface& surface, AlphaFormat alphaFormat);
