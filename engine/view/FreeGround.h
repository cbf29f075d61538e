#pragma once
#include <optional>

#include "engine/view/GroundLayer.h"

// Finds places for large pictures that lie on the ground, such as ponds. These decorations have `IsOnFreeGround`.
namespace FreeGround {
// Returns the center of the picture in a cell, or nullopt if the cell contains none.
std::optional<Point> FindPictureCenter(const GroundLayer& layer, const GroundTheme::Decoration& decoration,
                                       GroundLayer::Cell cell);
// Whether the oval middle of a picture covers this position.
bool IsInPicture(const GroundLayer& layer, const GroundTheme::Decoration& decoration, Point position);
}  // namespace FreeGround
