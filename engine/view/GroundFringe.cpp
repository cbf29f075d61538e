// Places plants or stones along the edge of a surface. Tries random positions everywhere, and uses those that happen to
// be near the edge.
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

void PaintFringe(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    constexpr float spacing = .34f, maxPictureRadius = .8f;  // world units
    constexpr float sizeVariation = .25f;
    layer.ForEachCell({spacing, spacing}, maxPictureRadius, [&](GroundLayer::Cell cell) {
        const GroundRandom random = layer.GetRandom(cell);
        if (!random.Exists(surface.FringeFrequency)) return;
        const Point position{(cell.Column + random.GetFraction(GroundRandom::OffsetX)) * spacing,
                             (cell.Row + random.GetFraction(GroundRandom::OffsetY)) * spacing};
        if (!IsNearEdge(layer, surface, position) || layer.IsCovered(position)) return;
        const float sizeChange = sizeVariation * random.GetVariation(GroundRandom::Size);
        GroundDrawing::DrawPicture(surface.Fringe, position,
                                   {.Size = surface.FringeSize * (1 + sizeChange),
                                    .Tint = surface.FringeTint,
                                    .IsMirrored = random.GetVariation(GroundRandom::Mirroring) < 0});
    });
}
