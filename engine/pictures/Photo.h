#pragma once
#include <optional>
#include <string_view>

#include "engine/pictures/Bitmap.h"

// Safely decodes image files from other players.
namespace Photo {

// Decodes a PNG or JPEG image. Returns nullopt if the data is invalid or a side is longer than `maxSideLength`. Checks
// the size before it decompresses anything. Can be called from any thread.
std::optional<Bitmap> DecodeImage(std::string_view encodedImage, int maxSideLength);

}  // namespace Photo
