// Stones, bricks, planks and plates
#include <algorithm>
#include <cmath>

#include "engine/view/GroundLayer.h"

namespace {
// Fills a rectangle with cut corners.
void FillStone(const Rect& stone, float cut, Color color) {
    const float left = stone.X, right = stone.MaxX(), bottom = stone.Y, top = stone.MaxY();
    const Point corners[] = {{left + cut, bottom}, {right - cut, bottom}, {right, bottom + cut}, {right, top - cut},
                             {right - cut, top},   {left + cut, top},     {left, top - cut},     {left, bottom + cut}};
    Renderer::Vertex vertices[std::size(corners)];
    for (size_t i = 0; i < std::size(corners); i++) vertices[i] = {GroundLayer::ToPixel(corners[i]), {}, color};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
}

// Draws a stone with a dark lower edge and a light upper one.
void DrawStone(const Rect& stone, const GroundTheme::Paving& paving, Color color) {
    const float edgeWidth = std::min(.09f, stone.H * .12f), lightWidth = .035f;
    const float cornerHeight = 2 * paving.Round + .02f;  // the stone itself covers everything beyond
    const Rect lowerEdge{stone.X, stone.Y, stone.W, edgeWidth + cornerHeight};
    const Rect upperEdge{stone.X, stone.MaxY() - cornerHeight - lightWidth, stone.W, cornerHeight + lightWidth};
    if (paving.Edge.A > 0) FillStone(lowerEdge, paving.Round, paving.Edge);
    FillStone(upperEdge, paving.Round, GroundLayer::ChangeBrightness(color, .12f));
    FillStone({stone.X, stone.Y + edgeWidth, stone.W, stone.H - edgeWidth - lightWidth}, paving.Round, color);
}
Color GetStoneColor(const GroundLayer& layer, const GroundTheme::Paving& paving, GroundLayer::Cell cell) {
    return GroundLayer::ChangeBrightness(paving.Color, paving.Vary * layer.GetVariation(cell, GroundLayer::Size));
}

// Returns how far the stones of a row are moved to the right, or those of a column upwards. In stones.
Vec GetShift(const GroundTheme::Paving& paving, GroundLayer::Cell cell) {
    const int rowOfStone = paving.Upright ? cell.Column : cell.Row;
    const float shift = rowOfStone % 2 == 0 ? 0 : paving.Bond;
    return paving.Upright ? Vec{0, shift} : Vec{shift, 0};
}

// Returns the size of stones that fit between the borders of all rectangles around objects.
Vec FitIntoSquares(Vec stone) {
    auto fit = [](float length) {
        constexpr float grid = GroundShape::SquareGrid;
        return length > grid ? std::round(length / grid) * grid : grid / std::round(grid / length);
    };
    return {fit(stone.X), fit(stone.Y)};
}

// Returns the largest part of a stone that is in one of the rectangles around large objects.
Rect GetPartInSquares(const GroundLayer& layer, const GroundTheme::Paving& paving, const Rect& stone) {
    Rect largest;
    for (const GroundObject& object : layer.Objects) {
        if (!object.IsLarge) continue;
        const Rect part = paving.GetSquareAround(object).Intersection(stone);
        if (!part.IsEmpty() && part.W * part.H > largest.W * largest.H) largest = part;
    }
    return largest;
}

// Fills the rectangles around large objects with stones. Their borders cut the stones.
void PaveSquares(const GroundLayer& layer, const GroundTheme::Paving& paving) {
    constexpr float minShare = .1f;  // of a stone's width or height; smaller parts are left out
    const Vec stone = FitIntoSquares(paving.Stone);
    layer.ForEachCell(stone, std::max(stone.X, stone.Y), [&](GroundLayer::Cell cell) {
        const Vec corner = (Vec{float(cell.Column), float(cell.Row)} + GetShift(paving, cell)).ScaledBy(stone);
        const Rect part = GetPartInSquares(layer, paving, {corner.X, corner.Y, stone.X, stone.Y});
        if (part.W > stone.X * minShare && part.H > stone.Y * minShare)
            DrawStone(part.Inset(paving.Gap / 2), paving, GetStoneColor(layer, paving, cell));
    });
}

// Fills all places that are covered by `shape` with stones.
void PaveShape(const GroundLayer& layer, const GroundTheme::Paving& paving, const GroundShape& shape) {
    const Vec stone = paving.Stone;
    layer.ForEachCell(stone, std::max(stone.X, stone.Y), [&](GroundLayer::Cell cell) {
        const Point center =
            Point() + (Vec{cell.Column + .5f, cell.Row + .5f} + GetShift(paving, cell)).ScaledBy(stone);
        if (layer.GetRandom(cell, GroundLayer::Existence) >= paving.Often) return;
        if (!shape.IsEverywhere() && layer.GetDepth(shape, center) < 0) return;
        const Rect stoneArea = Rect::FromCenter(center, stone - Vec{paving.Gap, paving.Gap});
        DrawStone(stoneArea, paving, GetStoneColor(layer, paving, cell));
    });
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Paving& paving) {
    const bool hasSquares = paving.RadiusAroundObjects > 0 && paving.HasRectangles;
    if (!hasSquares) return PaveShape(layer, paving, paving);

    GroundShape stripes = paving;
    stripes.RadiusAroundObjects = 0;
    if (!stripes.IsEverywhere()) PaveShape(layer, paving, stripes);
    PaveSquares(layer, paving);
}
