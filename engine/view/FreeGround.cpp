// Finds places for large pictures that lie on the ground, such as ponds and picnic blankets. There is at most one in
// each cell of a coarse grid. The whole picture must lie on even ground, and no object may stand on it.
#include "engine/view/FreeGround.h"

#include <algorithm>
#include <map>
#include <tuple>
#include <vector>

#include "engine/view/GroundPainter.h"

namespace {
using Cell = GroundLayer::Cell;
using Decoration = GroundTheme::Decoration;

// Returns the size in world units.
Vec GetPictureSize(const Decoration& decoration) { return decoration.Pic.Size() * (decoration.Size / PixelsPerUnit); }

bool HasObjects(const GroundLayer& layer, const Rect& area) {
    // Boxes and plants stand on both sides of large objects.
    constexpr Vec largeObjectSize{7.6f, 2.8f}, smallObjectSize{1.4f, 1.2f};
    return std::ranges::any_of(layer.Objects, [&](const GroundObject& object) {
        const Rect occupied = Rect::FromCenter(object.Position, object.IsLarge ? largeObjectSize : smallObjectSize);
        return !occupied.Intersection(area).IsEmpty();
    });
}

// Checks the corners of the area, the middle of each side, and the center.
bool IsEven(const GroundLayer& layer, const Rect& area) {
    const int surface = layer.GetHighestLayerAt(area.Center());
    for (float x : {area.X, area.Center().X, area.MaxX()})
        for (float y : {area.Y, area.Center().Y, area.MaxY()})
            if (!layer.IsEvenPartOfLayer(surface, {x, y})) return false;
    return true;
}

// Tries random positions at which the picture does not leave its cell.
std::optional<Point> SearchFreePosition(const GroundLayer& layer, const Decoration& decoration, Cell cell) {
    constexpr int maxAttempts = 40;
    constexpr float checkedShare = .85f;  // of the width and height, because the corners of most pictures are empty
    const Vec cellSize = decoration.CellSize, pictureSize = GetPictureSize(decoration);
    const Rect cellArea{cell.Column * cellSize.X, cell.Row * cellSize.Y, cellSize.X, cellSize.Y};
    // `layer` is the part of the ground that is being painted, and a cell can be larger.
    const std::vector<GroundObject> objects = FindGroundObjectsAround(layer.GetTheme(), cellArea);
    const GroundLayer cellLayer = layer.WithArea(cellArea, objects);
    const GroundRandom random = layer.GetRandom(cell);
    for (int attempt = 0; attempt < maxAttempts; attempt++) {
        const Vec fraction{random.GetFraction(GroundRandom::OffsetX, attempt),
                           random.GetFraction(GroundRandom::OffsetY, attempt)};
        const Point center = cellArea.MinCorner() + pictureSize / 2 + fraction.ScaledBy(cellSize - pictureSize);
        const Rect area = Rect::FromCenter(center, pictureSize * checkedShare);
        if (!HasObjects(cellLayer, area) && IsEven(cellLayer, area)) return center;
    }
    return {};
}
}  // namespace

// All tiles of the ground that show a part of the cell ask for its picture. So the position is searched only once, and
// then kept until the game ends. Each decoration belongs to a single layer, so the key does not contain the layer.
std::optional<Point> FreeGround::FindPictureCenter(const GroundLayer& layer, const Decoration& decoration, Cell cell) {
    static std::map<std::tuple<const Decoration*, int, int>, std::optional<Point>> knownPositions;
    const bool hasPicture = layer.GetRandom(cell).Exists(decoration.Frequency);
    if (!hasPicture) return std::nullopt;
    const auto [position, isNew] = knownPositions.try_emplace({&decoration, cell.Column, cell.Row});
    if (isNew) position->second = SearchFreePosition(layer, decoration, cell);
    return position->second;
}

bool FreeGround::IsInPicture(const GroundLayer& layer, const Decoration& decoration, Point position) {
    const Cell cell = GroundLayer::GetCellAt(position, decoration.CellSize);
    const std::optional<Point> center = FindPictureCenter(layer, decoration, cell);
    if (!center) return false;
    constexpr float relativeRadius = .34f;  // of the oval, as a fraction of the picture's width and height
    const Vec radii = GetPictureSize(decoration) * relativeRadius;
    return (position - *center).ScaledBy({1 / radii.X, 1 / radii.Y}).Length() < 1;
}
