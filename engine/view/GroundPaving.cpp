// Stones, bricks, planks and plates. Their rows are shifted against each other, as in a wall. With `ShiftsColumns`, the
// same is true for columns.
#include <algorithm>
#include <cmath>

#include "engine/view/GroundLayer.h"

namespace {
using Paving = GroundTheme::Paving;

// Fills a rectangle with cut corners.
void FillStone(const Rect& stone, float cut, Color color) {
    const float left = stone.X, right = stone.MaxX(), bottom = stone.Y, top = stone.MaxY();
    const Point corners[] = {{left + cut, bottom}, {right - cut, bottom}, {right, bottom + cut}, {right, top - cut},
                             {right - cut, top},   {left + cut, top},     {left, top - cut},     {left, bottom + cut}};
    Renderer::Vertex vertices[std::size(corners)];
    for (size_t i = 0; i < std::size(corners); i++) vertices[i] = {GroundLayer::ToPixel(corners[i]), {}, color};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
}

// Draws a stone with a dark lower edge and a light upper one. Both edges are stones of their own, which the stone
// itself covers except for a narrow strip. So the cut corners of all three fit together.
void DrawStone(const Rect& stone, const Paving& paving, Color color) {
    constexpr float maxDarkWidth = .09f, maxDarkShare = .12f;  // world units; fraction of the stone's height
    constexpr float lightWidth = .035f, lightness = .12f;
    constexpr float overlap = .02f;
    const float darkWidth = std::min(maxDarkWidth, stone.H * maxDarkShare);
    const float hiddenHeight = 2 * paving.CornerCut + overlap;  // the part of each edge that the stone covers
    const Rect darkEdge{stone.X, stone.Y, stone.W, darkWidth + hiddenHeight};
    const Rect lightEdge{stone.X, stone.MaxY() - hiddenHeight - lightWidth, stone.W, hiddenHeight + lightWidth};
    if (paving.Edge.A > 0) FillStone(darkEdge, paving.CornerCut, paving.Edge);
    FillStone(lightEdge, paving.CornerCut, GroundLayer::ChangeBrightness(color, lightness));
    FillStone({stone.X, stone.Y + darkWidth, stone.W, stone.H - darkWidth - lightWidth}, paving.CornerCut, color);
}

Color GetStoneColor(const GroundLayer& layer, const Paving& paving, GroundLayer::Cell cell) {
    const float change = paving.BrightnessVariation * layer.GetVariation(cell, GroundLayer::Size);
    return GroundLayer::ChangeBrightness(paving.Color, change);
}

// Returns how far the stone of a cell is shifted to the right, or upwards if columns are shifted. In stones.
Vec GetShift(const Paving& paving, GroundLayer::Cell cell) {
    const int rowOrColumn = paving.ShiftsColumns ? cell.Column : cell.Row;
    const float shift = rowOrColumn % 2 == 0 ? 0 : paving.RowShift;
    return paving.ShiftsColumns ? Vec{0, shift} : Vec{shift, 0};
}

// Changes the size of stones so that they fit between the borders of all rectangles around objects. These borders lie
// on a grid. So a large stone covers whole steps of the grid, and small stones divide a step into equal parts.
Vec FitIntoRectangles(Vec stone) {
    auto fit = [](float length) {
        constexpr float grid = GroundShape::RectangleGrid;
        return length > grid ? std::round(length / grid) * grid : grid / std::round(grid / length);
    };
    return {fit(stone.X), fit(stone.Y)};
}

// Returns the largest part of a stone that is in one of the rectangles around large objects.
Rect GetPartInRectangles(const GroundLayer& layer, const Paving& paving, const Rect& stone) {
    Rect largest;
    for (const GroundObject& object : layer.Objects) {
        if (!object.IsLarge) continue;
        const Rect part = paving.GetRectangleAround(object).Intersection(stone);
        if (!part.IsEmpty() && part.W * part.H > largest.W * largest.H) largest = part;
    }
    return largest;
}

// Fills the rectangles around large objects with stones. Their borders cut the stones.
void PaveRectangles(const GroundLayer& layer, const Paving& paving) {
    constexpr float smallestPart = .1f;  // of a stone's width or height; smaller parts are left out
    const Vec stone = FitIntoRectangles(paving.StoneSize);
    layer.ForEachCell(stone, std::max(stone.X, stone.Y), [&](GroundLayer::Cell cell) {
        const Vec corner = (Vec{float(cell.Column), float(cell.Row)} + GetShift(paving, cell)).ScaledBy(stone);
        const Rect part = GetPartInRectangles(layer, paving, {corner.X, corner.Y, stone.X, stone.Y});
        const bool isLargeEnough = part.W > stone.X * smallestPart && part.H > stone.Y * smallestPart;
        if (isLargeEnough) DrawStone(part.Inset(paving.Gap / 2), paving, GetStoneColor(layer, paving, cell));
    });
}

// Places a stone in each cell whose center is inside of the shape.
void PaveShape(const GroundLayer& layer, const Paving& paving, const GroundShape& shape) {
    const Vec stone = paving.StoneSize;
    layer.ForEachCell(stone, std::max(stone.X, stone.Y), [&](GroundLayer::Cell cell) {
        const Point center =
            Point() + (Vec{cell.Column + .5f, cell.Row + .5f} + GetShift(paving, cell)).ScaledBy(stone);
        if (layer.GetRandom(cell, GroundLayer::Existence) >= paving.Frequency) return;
        if (!shape.IsEverywhere() && layer.GetDepth(shape, center) < 0) return;
        const Rect stoneArea = Rect::FromCenter(center, stone - Vec{paving.Gap, paving.Gap});
        DrawStone(stoneArea, paving, GetStoneColor(layer, paving, cell));
    });
}
}  // namespace

// A paving is also a shape, which can have two parts: rectangles around objects, whose stones fit into them, and
// stripes or patches, whose stones keep their original size. Each part is paved on its own.
void PaintGroundLayer(const GroundLayer& layer, const Paving& paving) {
    GroundShape shape = paving;  // becomes the shape without its rectangles
    const bool hasRectangles = shape.RadiusAroundObjects > 0 && shape.HasRectangles;
    if (hasRectangles) shape.RadiusAroundObjects = 0;
    const bool hasOnlyRectangles = hasRectangles && shape.IsEverywhere();
    if (!hasOnlyRectangles) PaveShape(layer, paving, shape);
    if (hasRectangles) PaveRectangles(layer, paving);
}
