// Draws groups of pictures that stand on the ground, such as a boulder between stones. They are either in a grid, with
// at most one group in each cell, or on both sides of large objects. ArrangeCluster.cpp places the pictures of a group.
#include <algorithm>

#include "engine/view/ArrangeCluster.h"
#include "engine/view/GroundLayer.h"

namespace {
constexpr float MaxClusterRadius = 3;  // world units, at the normal size

// Draws the shadow below a picture. It is a little wider than the picture, and moved to the right.
void DrawContactShadow(const ClusterItem& item) {
    static const Picture shadow = Picture::Find("Ground/Contact");
    if (!shadow) return;
    constexpr float relativeOffset = .06f, relativeWidth = 1.15f, relativeHeight = .5f;
    const float width = item.Pic->Size().X * item.Size;
    const Point center = GroundDrawing::ToPixel(item.Position) + Vec{width * relativeOffset, 0};
    shadow.Draw(Rect::FromCenter(center, {width * relativeWidth, width * relativeHeight}));
}

void DrawStandingPicture(const ClusterItem& item) {
    constexpr float footDistance = .4f;  // from the center of a picture to the ground, as a fraction of its height
    const float height = item.Pic->Size().Y * item.Size / PixelsPerUnit;
    const Point center = item.Position + Vec{0, height * footDistance};
    GroundDrawing::DrawPicture(*item.Pic, center,
                               {.Size = item.Size, .Tint = item.Tint, .IsMirrored = item.IsMirrored});
}

// Draws the pictures of a group that stand on the surface with this number. So a group in a yard has no stones on the
// street beside the yard.
void PaintCluster(const GroundLayer& layer, int surface, std::vector<ClusterItem> items) {
    std::erase_if(items, [&](const ClusterItem& item) { return !layer.IsEvenPartOfLayer(surface, item.Position); });
    std::ranges::stable_sort(items, std::greater(), [](const ClusterItem& item) { return item.Position.Y; });
    for (const ClusterItem& item : items) DrawContactShadow(item);
    for (const ClusterItem& item : items) DrawStandingPicture(item);
}

void PaintClustersInGrid(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    constexpr float maxOffset = .32f;  // keeps some distance between the groups of neighboring cells
    layer.ForEachCell(cluster.CellSize, MaxClusterRadius * cluster.Size, [&](GroundLayer::Cell cell) {
        const GroundRandom random = layer.GetRandom(cell);
        if (!random.Exists(cluster.Frequency)) return;
        const Point center = layer.GetRandomPosition(cell, cluster.CellSize, maxOffset);
        PaintCluster(layer, layer.GetHighestLayerAt(center), ArrangeCluster(cluster, random, center));
    });
}

// Returns a random position on the left (-1) or right (1) side of a large object.
Point GetPositionBeside(const GroundObject& object, int side, const GroundRandom& random) {
    constexpr Vec distance{2.7f, -.3f}, variation{.4f, .7f};  // world units
    const float x = distance.X + variation.X * random.GetVariation(GroundRandom::OffsetX);
    const float y = distance.Y + variation.Y * random.GetVariation(GroundRandom::OffsetY);
    return object.Position + Vec{side * x, y};
}

void PaintClustersBesideObjects(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    const Rect reach = layer.Area.Expanded(MaxClusterRadius * cluster.Size);
    for (const GroundObject& object : layer.Objects) {
        if (!object.IsLarge) continue;
        const int objectX = int(std::lround(object.Position.X)), objectY = int(std::lround(object.Position.Y));
        for (int side : {-1, 1}) {
            const GroundRandom random = layer.GetRandom(objectX * 2 + side, objectY);  // different for each side
            if (!random.Exists(cluster.Frequency)) continue;
            const Point center = GetPositionBeside(object, side, random);
            if (!reach.Contains(center)) continue;
            // The group stands on the same surface as the object, such as its yard.
            PaintCluster(layer, layer.GetHighestLayerAt(object.Position), ArrangeCluster(cluster, random, center));
        }
    }
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    if (cluster.IsBesideObjects) PaintClustersBesideObjects(layer, cluster);
    else PaintClustersInGrid(layer, cluster);
}
