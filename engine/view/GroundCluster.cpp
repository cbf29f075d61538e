// Groups of pictures that stand on the ground, such as a boulder between stones. The random numbers of a cell decide
// whether and where its group is drawn, so the ground always looks the same. A group seen from above:
//
//        s   s
//      s   L   M        L = large, M = medium, s = small
//        M   s
#include <algorithm>
#include <vector>

#include "engine/view/GroundLayer.h"

namespace {
using Cell = GroundLayer::Cell;

// A picture of a group. Its lower border stands at its position.
struct ClusterItem {
    const Picture* Pic;
    Color Tint;
    Point Position;
    float Size;
    bool IsMirrored;
};

constexpr float MaxClusterRadius = 3;  // world units

// Arranges the pictures of a group: a large one in the center, and smaller ones on ellipses around it.
class ClusterArranger {
public:
    // `cell` determines the random numbers.
    ClusterArranger(const GroundLayer& layer, const GroundTheme::Cluster& cluster, Cell cell, Point center)
        : layer(layer), cluster(cluster), cell(cell), center(center) {}

    std::vector<ClusterItem> Arrange() const {
        constexpr int mediumCount = 2, mediumPlaces = 3;  // one place stays free, so that the group is not symmetrical
        constexpr float mediumOverlap = .8f;              // the medium pictures stand close to the large one
        constexpr int ringCount = 3;  // the small pictures have three different distances from the center
        constexpr float ringInterval = .6f, gap = .2f;
        const float largeRadius = GetRadius(cluster.Large), mediumRadius = GetRadius(cluster.Medium);

        std::vector<ClusterItem> items;
        auto addItem = [&](const Picture& picture, Color tint, Point position) {
            items.push_back(CreateItem(picture, tint, position, int(items.size())));
        };
        addItem(cluster.Large, cluster.LargeTint, center);
        for (int i = 0; i < mediumCount; i++) {
            const float distance = largeRadius + mediumRadius * mediumOverlap;
            addItem(cluster.Medium, cluster.MediumTint, GetPositionAround(i, mediumPlaces, distance));
        }
        for (int i = 0; i < cluster.Count; i++) {
            const float distance = largeRadius + mediumRadius * (1 + ringInterval * (i % ringCount)) + gap;
            addItem(cluster.Small, cluster.SmallTint, GetPositionAround(i, cluster.Count, distance));
        }
        std::erase_if(items, [](const ClusterItem& item) { return !*item.Pic; });  // all three pictures are optional
        return items;
    }

private:
    float GetRadius(const Picture& picture) const { return picture.Size().X / PixelsPerUnit / 2 * cluster.Size; }

    ClusterItem CreateItem(const Picture& picture, Color tint, Point position, int index) const {
        constexpr float sizeVariation = .15f;
        const float sizeChange = sizeVariation * layer.GetVariation(cell, GroundLayer::Size, index);
        return {.Pic = &picture,
                .Tint = tint,
                .Position = position,
                .Size = cluster.Size * (1 + sizeChange),
                .IsMirrored = layer.GetVariation(cell, GroundLayer::Mirroring, index) < 0};
    }

    // Distributes `count` positions on an ellipse around the center, with small random changes.
    Point GetPositionAround(int index, int count, float distance) const {
        constexpr float angleVariation = .6f, distanceVariation = .25f;
        constexpr Vec flattened{1, .6f};  // the ground is seen from an angle
        const float firstAngle = 360 * layer.GetRandom(cell, GroundLayer::Rotation);
        const float angleChange = angleVariation * layer.GetRandom(cell, GroundLayer::Rotation, index);
        const float angle = (index + angleChange) / count * 360 + firstAngle;
        const float distanceChange = distanceVariation * layer.GetVariation(cell, GroundLayer::OffsetX, index);
        return center + Vec{distance * (1 + distanceChange), 0}.Rotated(angle).ScaledBy(flattened);
    }

    const GroundLayer& layer;
    const GroundTheme::Cluster& cluster;
    const Cell cell;
    const Point center;
};

// Draws the shadow below a picture. It is a little wider than the picture, and moved to the right.
void DrawContactShadow(const ClusterItem& item) {
    static const Picture shadow = Picture::Find("Ground/Contact");
    if (!shadow) return;
    constexpr float relativeOffset = .06f, relativeWidth = 1.15f, relativeHeight = .5f;
    const float width = item.Pic->Size().X * item.Size;
    const Point center = GroundLayer::ToPixel(item.Position) + Vec{width * relativeOffset, 0};
    shadow.Draw(Rect::FromCenter(center, {width * relativeWidth, width * relativeHeight}));
}

void DrawStandingPicture(const ClusterItem& item) {
    constexpr float footDistance = .4f;  // from the center of a picture to the ground, as a fraction of its height
    const float height = item.Pic->Size().Y * item.Size / PixelsPerUnit;
    const Point center = item.Position + Vec{0, height * footDistance};
    GroundLayer::DrawPicture(*item.Pic, center, item.Size, item.Tint, item.IsMirrored);
}

// Draws one group of pictures. `cell` determines its random values. Leaves out pictures that would stand on another
// surface than the one at `placeOnSurface`. So a group in a yard has no stones on the street beside the yard.
void PaintCluster(const GroundLayer& layer, const GroundTheme::Cluster& cluster, Cell cell, Point center,
                  Point placeOnSurface) {
    std::vector<ClusterItem> items = ClusterArranger(layer, cluster, cell, center).Arrange();
    const int surface = layer.GetHighestLayerAt(placeOnSurface);
    std::erase_if(items, [&](const ClusterItem& item) {
        return !layer.IsEven(item.Position) || layer.GetHighestLayerAt(item.Position) != surface;
    });
    std::ranges::stable_sort(items, std::greater(), [](const ClusterItem& item) { return item.Position.Y; });
    for (const ClusterItem& item : items) DrawContactShadow(item);
    for (const ClusterItem& item : items) DrawStandingPicture(item);
}

// Draws a group on both sides of each large object.
void PaintClustersBesideObjects(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    constexpr float distanceX = 2.7f, distanceVariationX = .4f;  // world units
    constexpr float distanceY = -.3f, distanceVariationY = .7f;
    const Rect reach = layer.Area.Expanded(MaxClusterRadius * cluster.Size);
    for (const GroundObject& object : layer.Objects) {
        if (!object.IsLarge) continue;
        for (int side : {-1, 1}) {
            // There is no grid here. This cell only gives each side of each object its own random numbers.
            const Cell randomSeed{int(std::lround(object.Position.X)) * 2 + side, int(std::lround(object.Position.Y))};
            if (layer.GetRandom(randomSeed, GroundLayer::Existence) >= cluster.Frequency) continue;
            const Vec offset{
                side * (distanceX + distanceVariationX * layer.GetVariation(randomSeed, GroundLayer::OffsetX)),
                distanceY + distanceVariationY * layer.GetVariation(randomSeed, GroundLayer::OffsetY)};
            const Point center = object.Position + offset;
            if (reach.Contains(center)) PaintCluster(layer, cluster, randomSeed, center, object.Position);
        }
    }
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    if (cluster.IsBesideObjects) {
        PaintClustersBesideObjects(layer, cluster);
        return;
    }
    constexpr float maxOffset = .32f;  // keeps some distance between the groups of neighboring cells
    layer.ForEachCell(cluster.CellSize, MaxClusterRadius * cluster.Size, [&](Cell cell) {
        if (layer.GetRandom(cell, GroundLayer::Existence) >= cluster.Frequency) return;
        const Point center = layer.GetRandomPosition(cell, cluster.CellSize, maxOffset);
        PaintCluster(layer, cluster, cell, center, center);
    });
}
