// The layers of grounds that consist of pictures: single ones (Decoration) and groups (Cluster). A layer is a grid with
// at most one picture or group in each cell. The random numbers of a cell decide whether and where it is drawn, so the
// ground always looks the same.
#include <algorithm>
#include <map>
#include <optional>
#include <tuple>
#include <vector>

#include "engine/view/GroundLayer.h"
#include "engine/view/GroundPainter.h"

namespace {
using Cell = GroundLayer::Cell;

// Returns a random position in a cell. `maxOffset` is the largest distance from its center, as a fraction of its size.
Point GetPositionInCell(const GroundLayer& layer, Cell cell, Vec cellSize, float maxOffset) {
    const Vec positionInCells{cell.Column + .5f + maxOffset * layer.GetVariation(cell, GroundLayer::OffsetX),
                              cell.Row + .5f + maxOffset * layer.GetVariation(cell, GroundLayer::OffsetY)};
    return Point() + positionInCells.ScaledBy(cellSize);
}

// A picture of a group. Its lower border stands at its position.
struct ClusterItem {
    const Picture* Pic;
    Color Tint;
    Point Position;
    float Size;
    bool IsMirrored;
};

constexpr float MaxClusterRadius = 3;  // world units

// Creates the pictures of a group: a large one in the center, and smaller ones on ellipses around it.
class ClusterArranger {
public:
    ClusterArranger(const GroundLayer& layer, const GroundTheme::Cluster& cluster, Cell cell, Point center)
        : layer(layer), cluster(cluster), cell(cell), center(center) {}

    std::vector<ClusterItem> Arrange() {
        const float largeRadius = GetRadius(cluster.Large), mediumRadius = GetRadius(cluster.Medium);
        AddItem(cluster.Large, cluster.LargeTint, center);

        constexpr int mediumCount = 2;
        constexpr float mediumOverlap = .8f;  // the medium pictures stand close to the large one
        for (int i = 0; i < mediumCount; i++) {
            const float distance = largeRadius + mediumRadius * mediumOverlap;
            AddItem(cluster.Medium, cluster.MediumTint, GetPositionAround(i, mediumCount + 1, distance));
        }

        constexpr int ringCount = 3;  // the small pictures have three different distances from the center
        constexpr float ringInterval = .6f, gap = .2f;
        for (int i = 0; i < cluster.Count; i++) {
            const float distance = largeRadius + mediumRadius * (1 + ringInterval * (i % ringCount)) + gap;
            AddItem(cluster.Small, cluster.SmallTint, GetPositionAround(i, cluster.Count, distance));
        }
        return std::move(items);
    }

private:
    float GetRadius(const Picture& picture) const { return picture.Size().X / PixelsPerUnit / 2 * cluster.Size; }

    void AddItem(const Picture& picture, Color tint, Point position) {
        constexpr float sizeVariation = .15f;
        const int item = itemCount++;
        if (!picture) return;
        items.push_back({.Pic = &picture,
                         .Tint = tint,
                         .Position = position,
                         .Size = cluster.Size * (1 + sizeVariation * layer.GetVariation(cell, GroundLayer::Size, item)),
                         .IsMirrored = layer.GetVariation(cell, GroundLayer::Mirroring, item) < 0});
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
    int itemCount = 0;  // including pictures that the theme does not define
    std::vector<ClusterItem> items;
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

// Draws one group of pictures. `cell` determines its random values. All of them stand on the same surface as the place
// `owner`, for example none on the street beside a yard.
void PaintCluster(const GroundLayer& layer, const GroundTheme::Cluster& cluster, Cell cell, Point center, Point owner) {
    std::vector<ClusterItem> items = ClusterArranger(layer, cluster, cell, center).Arrange();
    const int surface = layer.GetHighestLayerAt(owner);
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
            const Cell cell{int(std::lround(object.Position.X)) * 2 + side, int(std::lround(object.Position.Y))};
            if (layer.GetRandom(cell, GroundLayer::Existence) >= cluster.Frequency) continue;
            const Vec offset{side * (distanceX + distanceVariationX * layer.GetVariation(cell, GroundLayer::OffsetX)),
                             distanceY + distanceVariationY * layer.GetVariation(cell, GroundLayer::OffsetY)};
            const Point center = object.Position + offset;
            if (reach.Contains(center)) PaintCluster(layer, cluster, cell, center, object.Position);
        }
    }
}

// Whether an area lies on even ground, without objects.
bool IsFreeGround(const GroundLayer& layer, const Rect& area) {
    // Boxes and plants stand on both sides of large objects.
    constexpr Vec largeObjectSize{7.6f, 2.8f}, smallObjectSize{1.4f, 1.2f};
    for (const GroundObject& object : layer.Objects) {
        const Rect occupied = Rect::FromCenter(object.Position, object.IsLarge ? largeObjectSize : smallObjectSize);
        if (!occupied.Intersection(area).IsEmpty()) return false;
    }
    const int surface = layer.GetHighestLayerAt(area.Center());
    constexpr float samples[] = {-.5f, 0, .5f};  // from the center, as fractions of the size
    for (float x : samples)
        for (float y : samples) {
            const Point position = area.Center() + area.Size().ScaledBy({x, y});
            if (!layer.IsEven(position) || layer.GetHighestLayerAt(position) != surface) return false;
        }
    return true;
}

// Returns a position in a cell where the whole picture lies on free ground, or nullopt if there is none.
std::optional<Point> FindFreePosition(const GroundLayer& layer, const GroundTheme::Decoration& decoration, Cell cell) {
    // A cell belongs to several tiles of the ground, which ask one after the other.
    static std::map<std::tuple<const GroundTheme::Decoration*, int, int>, std::optional<Point>> knownPositions;
    const auto [known, isNew] = knownPositions.try_emplace({&decoration, cell.Column, cell.Row});
    if (!isNew) return known->second;

    const Vec cellSize = decoration.CellSize, size = decoration.Pic.Size() * (decoration.Size / PixelsPerUnit);
    const Rect cellArea{cell.Column * cellSize.X, cell.Row * cellSize.Y, cellSize.X, cellSize.Y};
    const std::vector<GroundObject> objects = FindGroundObjectsAround(layer.GetTheme(), cellArea);
    const GroundLayer cellLayer = layer.WithArea(cellArea, objects);
    constexpr int attempts = 40;
    constexpr float relativeSize = .85f;  // the corners of most pictures are empty
    for (int i = 0; i < attempts; i++) {
        const Vec fraction{layer.GetRandom(cell, GroundLayer::OffsetX, i),
                           layer.GetRandom(cell, GroundLayer::OffsetY, i)};
        const Point position = cellArea.MinCorner() + size / 2 + fraction.ScaledBy(cellSize - size);
        if (IsFreeGround(cellLayer, Rect::FromCenter(position, size * relativeSize))) return known->second = position;
    }
    return {};
}

// Draws the picture of a cell with a random position, size and rotation.
void DrawRandomly(const GroundLayer& layer, const GroundTheme::Decoration& decoration, Cell cell, Point position) {
    const float sizeChange = decoration.SizeVariation * layer.GetVariation(cell, GroundLayer::Size);
    const bool isMirrored = layer.GetVariation(cell, GroundLayer::Mirroring) < 0;
    const float rotation = decoration.MaxRotation * layer.GetVariation(cell, GroundLayer::Rotation);
    GroundLayer::DrawPicture(decoration.Pic, position, decoration.Size * (1 + sizeChange), decoration.Tint, isMirrored,
                             rotation);
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Decoration& decoration) {
    auto drawUnchanged = [&](Point position) {
        GroundLayer::DrawPicture(decoration.Pic, position, decoration.Size, decoration.Tint, /*isMirrored=*/false);
    };
    // A regular picture is in the center of its cell. All others can be anywhere in it.
    const float maxOffset = decoration.IsRegular ? 0 : .5f;
    constexpr float maxHalfDiagonal = .75f;  // of a picture, as a fraction of its longer side
    const float longerSide = std::max(decoration.Pic.Size().X, decoration.Pic.Size().Y) / PixelsPerUnit;
    const float reach = longerSide * decoration.Size * (1 + decoration.SizeVariation) * maxHalfDiagonal;
    const float margin = reach + decoration.CellSize.X * maxOffset + decoration.Shift.Length();
    layer.ForEachCell(decoration.CellSize, margin, [&](Cell cell) {
        const bool isInGroup = !decoration.IsRegular && !decoration.IsOnFreeGround;
        const float density = isInGroup ? layer.GetGroupDensity(cell) : 1;
        if (layer.GetRandom(cell, GroundLayer::Existence) >= decoration.Frequency * density) return;
        if (decoration.IsOnFreeGround) {
            if (const auto freePosition = FindFreePosition(layer, decoration, cell)) drawUnchanged(*freePosition);
            return;
        }
        const Point position = GetPositionInCell(layer, cell, decoration.CellSize, maxOffset) + decoration.Shift;
        if (layer.IsCovered(position)) return;
        if (decoration.IsOnlyOnSurface && !layer.IsOnSurfaceBelow(position)) return;
        if (decoration.IsRegular) drawUnchanged(position);
        else DrawRandomly(layer, decoration, cell, position);
    });
}

bool IsInPictureOnFreeGround(const GroundLayer& layer, const GroundTheme::Decoration& decoration, Point position) {
    const Cell cell{int(std::floor(position.X / decoration.CellSize.X)),
                    int(std::floor(position.Y / decoration.CellSize.Y))};
    if (layer.GetRandom(cell, GroundLayer::Existence) >= decoration.Frequency) return false;
    const std::optional<Point> center = FindFreePosition(layer, decoration, cell);
    if (!center) return false;
    constexpr float relativeRadius = .34f;  // as a fraction of the picture's size
    const Vec radii = decoration.Pic.Size() * (decoration.Size / PixelsPerUnit * relativeRadius);
    return (position - *center).ScaledBy({1 / radii.X, 1 / radii.Y}).Length() < 1;
}

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Cluster& cluster) {
    if (cluster.IsBesideObjects) {
        PaintClustersBesideObjects(layer, cluster);
        return;
    }
    constexpr float maxOffset = .32f;  // keeps some distance between the groups of neighboring cells
    layer.ForEachCell(cluster.CellSize, MaxClusterRadius * cluster.Size, [&](Cell cell) {
        if (layer.GetRandom(cell, GroundLayer::Existence) >= cluster.Frequency) return;
        const Point center = GetPositionInCell(layer, cell, cluster.CellSize, maxOffset);
        PaintCluster(layer, cluster, cell, center, center);
    });
}
