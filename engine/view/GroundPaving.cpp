// Stones, bricks, planks and plates
#include <algorithm>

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

// Fills a rectangle with stones. The stones change their size so that whole rows fit.
void PaveSquare(const GroundLayer& layer, const GroundTheme::Paving& paving, const Rect& square) {
    const int columns = std::max(1, int(std::lround(square.W / paving.Stone.X)));
    const int rows = std::max(1, int(std::lround(square.H / paving.Stone.Y)));
    const Vec stone{square.W / columns, square.H / rows};
    constexpr int first = -1;  // moved stones begin outside of the rectangle, which cuts them
    for (int row = rows - 1; row >= first; row--)
        for (int column = first; column < columns; column++) {
            const GroundLayer::Cell cell{column, row};
            const Vec corner = (Vec{float(column), float(row)} + GetShift(paving, cell)).ScaledBy(stone);
            const Rect area = Rect{square.X + corner.X, square.Y + corner.Y, stone.X, stone.Y}.Intersection(square);
            const bool isWideEnough = area.W > stone.X * .1f && area.H > stone.Y * .1f;
            if (isWideEnough) DrawStone(area.Inset(paving.Gap / 2), paving, GetStoneColor(layer, paving, cell));
        }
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
    for (const GroundObject& object : layer.Objects) {
        const Rect square = paving.GetSquareAround(object);
        if (object.IsLarge && !square.Intersection(layer.Area).IsEmpty()) PaveSquare(layer, paving, square);
    }
}
