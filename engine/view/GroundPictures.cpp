// The layers of grounds that consist of pictures
#include <algorithm>
#include <vector>

#include "engine/view/GroundLayer.h"

namespace {
struct ClusterItem {
    const Picture* Pic;
    Color Tint;
    Point Position;
    float Size;
    bool IsMirrored;
};

// Returns the position of an item on an ellipse around the center of its group.
Point GetPositionInCluster(const GroundLayer& layer, GroundLayer::Cell cell, Point center, int item, int itemCount,
                           float distance) {
    const float turn = (item + .6f * layer.GetRandom(cell, GroundLayer::Rotation, item)) / itemCount * 360 +
                       360 * layer.GetRandom(cell, GroundLayer::Rotation);
    const float change = .25f * layer.GetVariation(cell, GroundLayer::OffsetX, item);
    constexpr Vec flattened{1, .6f};  // the ground is seen from an angle
    return center + (Vec{distance * (1 + change), 0}.Rotated(turn)).ScaledBy(flattened);
}

std::vector<ClusterItem> CreateClusterItems(const GroundLayer& layer, const GroundTheme::Cluster& cluster,
                                            GroundLayer::Cell cell, Point center) {
    std::vector<ClusterItem> items;
    auto add = [&](const Picture& picture, Color tint, Point position, int item) {
        if (!picture) return;
        const float size = cluster.Size * (1 + .15f * layer.GetVariation(cell, GroundLayer::Size, item));
        const bool isMirrored = layer.GetVariation(cell, GroundLayer::Mirroring, item) < 0;
        items.push_back({&picture, tint, position, size, isMirrored});
    };
    constexpr int mediumCount = 2;
    const float largeRadius = cluster.Large.Size().X / PixelsPerUnit / 2 * cluster.Size;
    const float mediumRadius = cluster.Medium.Size().X / PixelsPerUnit / 2 * cluster.Size;
    add(cluster.Large, cluster.LargeTint, center, 0);
    int item = 1;
    for (int i = 0; i < mediumCount; i++, item++)
        add(cluster.Medium, cluster.MediumTint,
            GetPositionInCluster(layer, cell, center, i, mediumCount + 1, largeRadius + mediumRadius * .8f), item);
    for (int i = 0; i < cluster.Count; i++, item++)
        add(cluster.Small, cluster.SmallTint,
            GetPositionInCluster(layer, cell, center, i, cluster.Count,
                                 largeRadius + mediumRadius * (1 + .6f * (i % 3)) + .2f),
            item);
    return items;
}

void DrawContactShadow(const ClusterItem& item) {
    static const Picture shadow = Picture::Find("Ground/Contact");
    if (!shadow) return;
    const Vec size = item.Pic->Size() * item.Size;
    const Point center = GroundLayer::ToPixel(item.Position) + Vec{size.X * .06f, 0};
    shadow.Draw(Rect::FromCenter(center, {size.X * 1.15f, size.X * .5f}));
}

// Draws a picture whose lower border stands at its position.
void DrawStandingPicture(const ClusterItem& item) {
    const float height = item.Pic->Size().Y * item.Size / PixelsPerUnit;
    constexpr float foot = .4f;  // the ground line, as a fraction of the height below the center
    GroundLayer::DrawPicture(*item.Pic, item.Position + Vec{0, height * foot}, item.Size, item.Tint, item.IsMirrored);
}
constexpr float MaxClusterRadius = 3;  // world units

// Draws one group of pictures. `cell` determines its random values.
void PaintCluster(const GroundLayer& layer, const GroundTheme::Cluster& cluster, GroundLayer::Cell cell, Point center) {
    std::vector<ClusterItem> items = CreateClusterItems(layer, cluster, cell, center);
    std::erase_if(items, [&](auto& item) { return layer.IsCovered(item.Position); });
    std::ranges::stable_sort(items, std::greater(), [](auto& item) { return item.Position.Y; });
    for (auto& item : items) DrawContactShadow(item);
    for (auto& item : items) DrawStandingPicture(item);
}

void PaintClustersBesideObjects(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    const Rect reach = layer.Area.Expanded(MaxClusterRadius * cluster.Size);
    for (const GroundObject& object : layer.Objects) {
        if (!object.IsLarge) continue;
        for (int side : {-1, 1}) {
            const GroundLayer::Cell cell{int(std::lround(object.Position.X)) * 2 + side,
                                         int(std::lround(object.Position.Y))};
            if (layer.GetRandom(cell, GroundLayer::Existence) >= cluster.Often) continue;
            const Vec offset{side * (2.7f + .4f * layer.GetVariation(cell, GroundLayer::OffsetX)),
                             -.3f + .7f * layer.GetVariation(cell, GroundLayer::OffsetY)};
            const Point center = object.Position + offset;
            if (reach.Contains(center)) PaintCluster(layer, cluster, cell, center);
        }
    }
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Decoration& decoration) {
    const float reach = std::max(decoration.Pic.Size().X, decoration.Pic.Size().Y) / PixelsPerUnit * decoration.Size *
                        (1 + decoration.Vary) * .75f;
    const float maxOffset = decoration.Laid ? 0 : .5f;  // from the center of the cell, as a fraction of its size
    const float variation = decoration.Laid ? 0 : 1;
    layer.ForEachCell(decoration.Field, reach + decoration.Field.X * maxOffset, [&](GroundLayer::Cell cell) {
        const float density = decoration.Laid ? 1 : layer.GetGroupDensity(cell);
        if (layer.GetRandom(cell, GroundLayer::Existence) >= decoration.Often * density) return;
        const Vec positionInCells{cell.Column + .5f + maxOffset * layer.GetVariation(cell, GroundLayer::OffsetX),
                                  cell.Row + .5f + maxOffset * layer.GetVariation(cell, GroundLayer::OffsetY)};
        const Point position = Point() + positionInCells.ScaledBy(decoration.Field);
        if (layer.IsCovered(position) || (decoration.Inside && !layer.IsOnSurfaceBelow(position))) return;
        const float sizeChange = decoration.Vary * variation * layer.GetVariation(cell, GroundLayer::Size);
        const bool isMirrored = variation * layer.GetVariation(cell, GroundLayer::Mirroring) < 0;
        const float rotation = decoration.Turn * variation * layer.GetVariation(cell, GroundLayer::Rotation);
        GroundLayer::DrawPicture(decoration.Pic, position, decoration.Size * (1 + sizeChange), decoration.Tint,
                                 isMirrored, rotation);
    });
}

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    if (cluster.Beside) return PaintClustersBesideObjects(layer, cluster);
    layer.ForEachCell(cluster.Field, MaxClusterRadius * cluster.Size, [&](GroundLayer::Cell cell) {
        if (layer.GetRandom(cell, GroundLayer::Existence) >= cluster.Often) return;
        const Vec positionInCells{cell.Column + .5f + .32f * layer.GetVariation(cell, GroundLayer::OffsetX),
                                  cell.Row + .5f + .32f * layer.GetVariation(cell, GroundLayer::OffsetY)};
        PaintCluster(layer, cluster, cell, Point() + positionInCells.ScaledBy(cluster.Field));
    });
}
