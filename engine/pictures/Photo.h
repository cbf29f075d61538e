#pragma once
#include <optional>
#include <string_view>

#include "engine/pictures/Bitmap.h"

// Safely decodes image files from other players.
namespace Photo {

// Decodes a PNG or JPEG image. Returns nullopt if the data is invalid or a side is longer than `maxSide`. Checks the
// size before it decompresses anything. Can be called from any thread.
std::optional<Bitmap> Decode(std::string_view data, int maxSide);

}  // namespace Photo
