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
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Paving& paving) {
    const Vec stone = paving.Stone;
    layer.ForEachCell(stone, std::max(stone.X, stone.Y), [&](GroundLayer::Cell cell) {
        const int rowOfStone = paving.Upright ? cell.Column : cell.Row;
        const float shift = rowOfStone % 2 == 0 ? 0 : paving.Bond;
        const Vec shifted = paving.Upright ? Vec{0, shift} : Vec{shift, 0};
        const Point center = Point() + (Vec{cell.Column + .5f, cell.Row + .5f} + shifted).ScaledBy(stone);
        if (layer.GetRandom(cell, GroundLayer::Existence) >= paving.Often) return;
        if (!paving.IsEverywhere() && layer.GetDepth(paving, center) < 0) return;
        const Rect stoneArea = Rect::FromCenter(center, stone - Vec{paving.Gap, paving.Gap});
        const Color color =
            GroundLayer::ChangeBrightness(paving.Color, paving.Vary * layer.GetVariation(cell, GroundLayer::Size));
        DrawStone(stoneArea, paving, color);
    });
}
