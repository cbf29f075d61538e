#include "engine/view/GroundPainter.h"

#include "engine/view/GroundLayer.h"

// Draws the base color, which changes softly to the colors of dark and light spots.
static void PaintBase(const GroundTheme& theme, const GroundLayer& layer) {
    const bool hasSpots = theme.Patch != theme.Base || theme.Light != theme.Base;
    const float cellSize = hasSpots ? .8f : 8;  // world units
    constexpr float spotSize = 4.5f;
    auto createVertex = [&](int column, int row) {
        const Point position{column * cellSize, row * cellSize};
        constexpr int seed = 3;
        const float height = GroundNoise::GetSmoothValue(position.X / spotSize, position.Y / spotSize, seed) * 2 - 1;
        const Color color = Lerp(theme.Base, height < 0 ? theme.Patch : theme.Light, std::fabs(height) * .7f);
        return Renderer::Vertex{GroundLayer::ToPixel(position), {}, color};
    };
    layer.ForEachCell({cellSize, cellSize}, 0, [&](GroundLayer::Cell cell) {
        const auto [x, y] = cell;
        const Renderer::Vertex corners[] = {createVertex(x, y), createVertex(x + 1, y), createVertex(x + 1, y + 1),
                                            createVertex(x, y + 1)};
        Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
    });
}

void PaintGround(const GroundTheme& theme, const Rect& area) {
    if (theme.Base.A > 0) PaintBase(theme, {theme, 0, area});
    for (size_t i = 0; i < theme.Layers.size(); i++)
        std::visit([&](const auto& layer) { PaintGroundLayer({theme, i, area}, layer); }, theme.Layers[i]);
}
