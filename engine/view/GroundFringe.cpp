#include "engine/view/GroundFringe.h"

namespace {
// Whether the edge of the shape is within a short distance.
bool IsNearEdge(const GroundLayer& layer, const GroundShape& shape, Point position) {
    constexpr float reach = .2f, maxDepth = 1;  // world units
    const float depth = layer.GetDepth(shape, position);
    if (std::fabs(depth) > maxDepth) return false;
    auto isOnOtherSide = [&](Vec offset) { return (layer.GetDepth(shape, position + offset) > 0) != (depth > 0); };
    return isOnOtherSide({0, reach}) || isOnOtherSide({0, -reach}) || isOnOtherSide({reach, 0}) ||
           isOnOtherSide({-reach, 0});
}
}  // namespace

// Tries random positions everywhere, and uses those that happen to be near the edge.
void PaintFringe(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    constexpr float spacing = .34f, maxPictureRadius = .8f;  // world units
    constexpr float sizeVariation = .25f;
    layer.ForEachCell({spacing, spacing}, maxPictureRadius, [&](GroundLayer::Cell cell) {
        if (layer.GetRandom(cell, GroundLayer::Existence) >= surface.FringeFrequency) return;
        const Point position{(cell.Column + layer.GetRandom(cell, GroundLayer::OffsetX)) * spacing,
                             (cell.Row + layer.GetRandom(cell, GroundLayer::OffsetY)) * spacing};
        if (!IsNearEdge(layer, surface, position) || layer.IsCovered(position)) return;
        const float size = surface.FringeSize * (1 + sizeVariation * layer.GetVariation(cell, GroundLayer::Size));
        const bool isMirrored = layer.GetRandom(cell, GroundLayer::Mirroring) < .5f;
        GroundLayer::DrawPicture(surface.Fringe, position, size, surface.FringeTint, isMirrored);
    });
}
