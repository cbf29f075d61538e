#pragma once
#include <optional>
#include <span>

#include "engine/base/Geometry.h"

class Ground;

// While this object exists, drawing functions can ask where water or another liquid covers the ground of the scene. For
// example, figures in a river have ripples instead of a shadow.
class GroundLiquidScope {
public:
    // `worldToDrawing` converts world coordinates to the current drawing coordinates. The grounds must exist as long as
    // this object.
    GroundLiquidScope(std::span<const Ground* const> grounds, const Transform& worldToDrawing);
    ~GroundLiquidScope();
    GroundLiquidScope(const GroundLiquidScope&) = delete;
};

// Returns the color of the liquid at a position in drawing coordinates. Returns nullopt on dry ground, and for
// everything that is not in the world, such as a figure on a button.
std::optional<Color> FindLiquidAt(Point position);
// Whether a liquid of this color is hot. Lava is the only one that is strongly red or orange.
bool IsLava(Color liquid);
