// Draws many copies of a picture on the ground. The layer is a grid with at most one copy in each cell:
//
//   - scattered pictures are anywhere in their cell, with a random size and rotation, and form groups, such as grass
//   - regular pictures (`IsRegular`) are in the center of their cell, such as the plates of a floor
//   - large pictures (`IsOnFreeGround`) are where they have enough space, such as a pond; see FreeGround.cpp
//
// The random numbers of a cell never change, so the ground always looks the same.
#include <algorithm>

#include "engine/view/FreeGround.h"

namespace {
using Cell = GroundLayer::Cell;
using Decoration = GroundTheme::Decoration;

void DrawUnchanged(const Decoration& decoration, Point position) {
    GroundDrawing::DrawPicture(decoration.Pic, position, {.Size = decoration.Size, .Tint = decoration.Tint});
}

// Whether no layer above covers the picture, and the picture is on the surface to which it belongs.
bool IsVisibleAt(const GroundLayer& layer, const Decoration& decoration, Point position) {
    return !layer.IsCovered(position) && (!decoration.IsOnlyOnSurface || layer.IsOnSurfaceBelow(position));
}

void DrawScattered(const GroundLayer& layer, const Decoration& decoration, Cell cell) {
    constexpr float anywhereInCell = .5f;
    const GroundRandom random = layer.GetRandom(cell);
    if (!random.Exists(decoration.Frequency * layer.GetGroupDensity(cell))) return;
    const Point position = layer.GetRandomPosition(cell, decoration.CellSize, anywhereInCell) + decoration.Shift;
    if (!IsVisibleAt(layer, decoration, position)) return;
    const float sizeChange = decoration.SizeVariation * random.GetVariation(GroundRandom::Size);
    GroundDrawing::DrawPicture(decoration.Pic, position,
                               {.Size = decoration.Size * (1 + sizeChange),
                                .Tint = decoration.Tint,
                                .IsMirrored = random.GetVariation(GroundRandom::Mirroring) < 0,
                                .Rotation = decoration.MaxRotation * random.GetVariation(GroundRandom::Rotation)});
}

void DrawRegular(const GroundLayer& layer, const Decoration& decoration, Cell cell) {
    if (!layer.GetRandom(cell).Exists(decoration.Frequency)) return;
    const Point position = GroundLayer::GetCellCenter(cell, decoration.CellSize) + decoration.Shift;
    if (IsVisibleAt(layer, decoration, position)) DrawUnchanged(decoration, position);
}

void DrawOnFreeGround(const GroundLayer& layer, const Decoration& decoration, Cell cell) {
    if (const auto center = FreeGround::FindPictureCenter(layer, decoration, cell)) DrawUnchanged(decoration, *center);
}

// Returns how far a picture can reach beyond its cell, in world units.
float GetMaxOverhang(const Decoration& decoration) {
    constexpr float maxHalfDiagonal = .75f;  // of a rotated picture, as a fraction of its longer side
    const float longerSide = std::max(decoration.Pic.Size().X, decoration.Pic.Size().Y) / PixelsPerUnit;
    const float maxSize = decoration.Size * (1 + decoration.SizeVariation);
    return longerSide * maxSize * maxHalfDiagonal + decoration.Shift.Length();
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const Decoration& decoration) {
    layer.ForEachCell(decoration.CellSize, GetMaxOverhang(decoration), [&](Cell cell) {
        if (decoration.IsOnFreeGround) DrawOnFreeGround(layer, decoration, cell);
        else if (decoration.IsRegular) DrawRegular(layer, decoration, cell);
        else DrawScattered(layer, decoration, cell);
    });
}
