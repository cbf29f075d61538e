#pragma once
#include <optional>
#include <string_view>

#include "engine/pictures/Bitmap.h"

// Picture files that come from strangers.
namespace Photo {

// What a PNG or JPEG file shows. Nothing for any other bytes, and for a picture with a longer side, which is refused
// before any of it is unpacked. Safe on any thread.
std::optional<Bitmap> Decode(std::string_view data, int maxSide);

}  // namespace Photo
