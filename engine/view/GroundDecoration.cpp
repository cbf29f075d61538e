// Scatters copies of a picture over the ground, such as tufts of grass. The layer is a grid with at most one copy in
// each cell. The random numbers of a cell decide whether and where it is drawn, so the ground always looks the same.
// There are three kinds of decorations:
//
//   - scattered: anywhere in the cell, with a random size and rotation, and in groups, such as tufts of grass
//   - regular (`IsRegular`): in the center of each cell, such as the plates of a floor
//   - on free ground (`IsOnFreeGround`): where the whole picture has enough space, such as a pond
#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <tuple>
#include <vector>

#include "engine/view/GroundLayer.h"
#include "engine/view/GroundPainter.h"

namespace {
using Cell = GroundLayer::Cell;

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

// Returns a position in a cell where the whole picture lies on free ground, or nullopt if there is none. The search is
// slow, so its result is kept in `knownPositions`.
std::optional<Point> FindFreePosition(const GroundLayer& layer, const GroundTheme::Decoration& decoration, Cell cell) {
    // A cell belongs to several tiles of the ground, which ask one after the other.
    static std::map<std::tuple<const GroundTheme::Decoration*, int, int>, std::optional<Point>> knownPositions;
    const auto [known, isNew] = knownPositions.try_emplace({&decoration, cell.Column, cell.Row});
    if (!isNew) return known->second;
    // From here on, `known->second` is nullopt, and stays so if the search finds nothing.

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
    const bool isScattered = !decoration.IsRegular && !decoration.IsOnFreeGround;
    layer.ForEachCell(decoration.CellSize, margin, [&](Cell cell) {
        const float density = isScattered ? layer.GetGroupDensity(cell) : 1;
        if (layer.GetRandom(cell, GroundLayer::Existence) >= decoration.Frequency * density) return;
        if (decoration.IsOnFreeGround) {
            if (const auto freePosition = FindFreePosition(layer, decoration, cell)) drawUnchanged(*freePosition);
            return;
        }
        const Point position = layer.GetRandomPosition(cell, decoration.CellSize, maxOffset) + decoration.Shift;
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
