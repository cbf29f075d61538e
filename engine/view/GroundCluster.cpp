// Draws clusters: groups of pictures that stand on the ground, such as a boulder between stones. They are either in a
// grid, with at most one cluster in each cell, or on both sides of large objects. ArrangeCluster.cpp places the
// pictures of a cluster.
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

// Draws the pictures of a cluster, but only those on the same layer of the ground as `base`. So a cluster in a yard has
// no stones on the street beside the yard.
void PaintCluster(const GroundLayer& layer, Point base, std::vector<ClusterItem> items) {
    const int layerNumber = layer.GetHighestLayerAt(base);
    std::erase_if(items, [&](const ClusterItem& item) { return !layer.IsEvenPartOfLayer(layerNumber, item.Position); });
    std::ranges::stable_sort(items, std::greater(), [](const ClusterItem& item) { return item.Position.Y; });
    for (const ClusterItem& item : items) DrawContactShadow(item);
    for (const ClusterItem& item : items) DrawStandingPicture(item);
}

void PaintClustersInGrid(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    constexpr float maxOffset = .32f;  // keeps some distance between the clusters of neighboring cells
    layer.ForEachCell(cluster.CellSize, MaxClusterRadius * cluster.Size, [&](GroundLayer::Cell cell) {
        const GroundRandom random = layer.GetRandom(cell);
        if (!random.Exists(cluster.Frequency)) return;
        const Point center = layer.GetRandomPosition(cell, cluster.CellSize, maxOffset);
        PaintCluster(layer, center, ArrangeCluster(cluster, random, center));
    });
}

// Returns a random position on the left (-1) or right (1) side of a large object.
Point GetPositionBeside(const GroundObject& object, int side, const GroundRandom& random) {
    constexpr Vec distance{2.7f, -.3f}, variation{.4f, .7f};  // world units
    const float x = distance.X + variation.X * random.GetVariation(GroundRandom::OffsetX);
    const float y = distance.Y + variation.Y * random.GetVariation(GroundRandom::OffsetY);
    return object.Position + Vec{side * x, y};
}

// Draws the cluster on one side of a large object, if there is one. `side` is -1 (left) or 1 (right).
void PaintClusterBeside(const GroundLayer& layer, const GroundTheme::Cluster& cluster, const GroundObject& object,
                        int side) {
    const int objectX = int(std::lround(object.Position.X)), objectY = int(std::lround(object.Position.Y));
    const GroundRandom random = layer.GetRandom(objectX * 2 + side, objectY);  // differs between both sides
    if (!random.Exists(cluster.Frequency)) return;
    const Point center = GetPositionBeside(object, side, random);
    const bool isNearPaintedArea = layer.Area.Expanded(MaxClusterRadius * cluster.Size).Contains(center);
    if (isNearPaintedArea) PaintCluster(layer, object.Position, ArrangeCluster(cluster, random, center));
}

void PaintClustersBesideObjects(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    for (const GroundObject& object : layer.Objects) {
        if (!object.IsLarge) continue;
        for (int side : {-1, 1}) PaintClusterBeside(layer, cluster, object, side);
    }
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    if (cluster.IsBesideObjects) PaintClustersBesideObjects(layer, cluster);
    else PaintClustersInGrid(layer, cluster);
}
