// Stones, bricks, planks and plates. Their rows are shifted against each other, as in a wall. With `ShiftsColumns`, the
// same is true for columns. A paving can have two parts, which are paved separately:
//
//   - rectangular yards around large objects: the stones fit exactly between the borders
//   - stripes, patches, paths and oval yards: a stone lies in each cell whose center is inside, so the edge is uneven
#include <algorithm>
#include <cmath>

#include "engine/view/GroundLayer.h"

namespace {
using Cell = GroundLayer::Cell;
using Paving = GroundTheme::Paving;

// Fills a rectangle with cut corners.
void FillStone(const Rect& stone, float cut, Color color) {
    const float left = stone.X, right = stone.MaxX(), bottom = stone.Y, top = stone.MaxY();
    const Point corners[] = {{left + cut, bottom}, {right - cut, bottom}, {right, bottom + cut}, {right, top - cut},
                             {right - cut, top},   {left + cut, top},     {left, top - cut},     {left, bottom + cut}};
    Renderer::Vertex vertices[std::size(corners)];
    for (size_t i = 0; i < std::size(corners); i++) vertices[i] = {GroundDrawing::ToPixel(corners[i]), {}, color};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
}

// Draws a stone with a dark lower edge and a light upper one. It consists of three stones on top of each other. Each
// one leaves a narrow strip of the one below visible:
//
//     light    a strip at the top
//     stone
//     dark     a strip at the bottom
void DrawStone(const Rect& area, const Paving& paving, Color color) {
    constexpr float maxDarkWidth = .09f, maxDarkShare = .12f;  // world units; fraction of the stone's height
    constexpr float lightWidth = .035f, lightness = .12f;
    const float darkWidth = std::min(maxDarkWidth, area.H * maxDarkShare);
    const Rect aboveDarkEdge{area.X, area.Y + darkWidth, area.W, area.H - darkWidth};
    const Rect betweenEdges{area.X, area.Y + darkWidth, area.W, area.H - darkWidth - lightWidth};
    if (paving.Edge.A > 0) FillStone(area, paving.CornerCut, paving.Edge);
    FillStone(aboveDarkEdge, paving.CornerCut, GroundDrawing::ChangeBrightness(color, lightness));
    FillStone(betweenEdges, paving.CornerCut, color);
}

Color GetStoneColor(const GroundLayer& layer, const Paving& paving, Cell cell) {
    const float change = paving.BrightnessVariation * layer.GetRandom(cell).GetVariation(GroundRandom::Size);
    return GroundDrawing::ChangeBrightness(paving.Color, change);
}

// Returns the area of a cell. Every second row is shifted to the right, or every second column upwards.
Rect GetCellArea(const Paving& paving, Cell cell, Vec cellSize) {
    Vec position{float(cell.Column), float(cell.Row)};  // in cells
    const bool isInSecondRow = cell.Row % 2 != 0, isInSecondColumn = cell.Column % 2 != 0;
    if (paving.ShiftsColumns && isInSecondColumn) position.Y += paving.RowShift;
    if (!paving.ShiftsColumns && isInSecondRow) position.X += paving.RowShift;
    return {position.X * cellSize.X, position.Y * cellSize.Y, cellSize.X, cellSize.Y};
}

// Places a stone in each cell whose center is inside of the shape.
void PaveShape(const GroundLayer& layer, const Paving& paving, const GroundShape& shape) {
    const Vec cellSize = paving.StoneSize;
    layer.ForEachCell(cellSize, std::max(cellSize.X, cellSize.Y), [&](Cell cell) {
        if (!layer.GetRandom(cell).Exists(paving.Frequency)) return;
        const Rect area = GetCellArea(paving, cell, cellSize);
        const bool isInside = layer.GetDepth(shape, area.Center()) >= 0;
        if (isInside) DrawStone(area.Inset(paving.Gap / 2), paving, GetStoneColor(layer, paving, cell));
    });
}

// Returns a similar length that fits between the borders of yards. These borders lie on a grid. So a long stone covers
// whole steps of the grid, and short stones divide a step into equal parts.
float FitIntoYards(float length) {
    constexpr float grid = GroundShape::RectangleGrid;
    return length > grid ? std::round(length / grid) * grid : grid / std::round(grid / length);
}

// Returns the largest part of a cell that is in one of the yards.
Rect GetPartInYards(const GroundLayer& layer, const Paving& paving, const Rect& cellArea) {
    Rect largest;
    for (const GroundObject& object : layer.Objects) {
        if (!object.IsLarge) continue;
        const Rect part = paving.GetRectangleAround(object).Intersection(cellArea);
        if (!part.IsEmpty() && part.W * part.H > largest.W * largest.H) largest = part;
    }
    return largest;
}

// Fills the rectangular yards with stones. Shifted stones are cut at the borders.
void PaveYards(const GroundLayer& layer, const Paving& paving) {
    constexpr float smallestPart = .1f;  // of a stone's width or height; smaller parts are left out
    const Vec cellSize{FitIntoYards(paving.StoneSize.X), FitIntoYards(paving.StoneSize.Y)};
    layer.ForEachCell(cellSize, std::max(cellSize.X, cellSize.Y), [&](Cell cell) {
        const Rect part = GetPartInYards(layer, paving, GetCellArea(paving, cell, cellSize));
        const bool isLargeEnough = part.W > cellSize.X * smallestPart && part.H > cellSize.Y * smallestPart;
        if (isLargeEnough) DrawStone(part.Inset(paving.Gap / 2), paving, GetStoneColor(layer, paving, cell));
    });
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const Paving& paving) {
    if (!paving.HasRectangularYards()) {
        const GroundShape& shape = paving;  // a paving is also the shape that it covers
        PaveShape(layer, paving, shape);
        return;
    }
    const GroundShape withoutYards = paving.WithoutYards();
    const bool hasOnlyYards = withoutYards.IsEverywhere();  // a shape without any part is unlimited
    if (!hasOnlyYards) PaveShape(layer, paving, withoutYards);
    PaveYards(layer, paving);
}
