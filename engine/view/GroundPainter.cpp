#include "engine/view/GroundPainter.h"

#include <algorithm>

#include "engine/view/GroundLayer.h"

namespace {
GroundObjectFinder findObjects = nullptr;

// Draws the base color, which changes softly to the colors of dark and light spots.
void PaintBase(const GroundTheme& theme, const GroundLayer& layer) {
    const bool hasSpots = theme.Patch != theme.Base || theme.Light != theme.Base;
    const float cellSize = hasSpots ? .4f : 8;  // world units
    layer.FillSoftly(cellSize, [&](Point position) {
        constexpr float spotSize = 4.5f, dabSize = .9f, dabShare = .28f;
        constexpr int spotSeed = 3, dabSeed = 4;
        const float spot = GroundNoise::GetSmoothValue(position.X / spotSize, position.Y / spotSize, spotSeed);
        const float dab = GroundNoise::GetSmoothValue(position.X / dabSize, position.Y / dabSize * 1.6f, dabSeed);
        const float height = Lerp(spot, dab, dabShare) * 2 - 1;
        return Lerp(theme.Base, height < 0 ? theme.Patch : theme.Light, std::fabs(height) * .9f);
    });
}

// Returns how much an object darkens the ground at this position, from 0 to 1. The sun is in the upper left.
float GetShade(const GroundObject& object, Point position) {
    const float radius = object.IsLarge ? 4.2f : 2.2f;  // world units
    const Vec shadowOffset = object.IsLarge ? Vec{.7f, -.5f} : Vec{.4f, -.2f};
    constexpr Vec flattened{.75f, 1};
    const float distance = (position - object.Position - shadowOffset).ScaledBy(flattened).Length();
    return distance < radius ? SmoothStep(1 - distance / radius) : 0;
}

// Returns the brightness of the light at this position: from -1 in the shade to 1 in the sun. The free ground, where
// fighters meet, is brighter than the ground around objects.
float GetBrightness(const GroundLayer& layer, Point position) {
    constexpr float patchSize = 7.5f, edgeSize = 2.2f;  // world units
    constexpr int patchSeed = 11, edgeSeed = 12;
    const float patch = GroundNoise::GetSmoothValue(position.X / patchSize, position.Y / patchSize, patchSeed);
    const float edge = GroundNoise::GetSmoothValue(position.X / edgeSize, position.Y / edgeSize, edgeSeed);
    constexpr float contrast = 3.2f;
    float brightness = std::clamp((patch + .25f * edge - .55f) * contrast, -.4f, 1.f);
    for (const GroundObject& object : layer.Objects) brightness -= .7f * GetShade(object, position);
    return std::max(brightness, -1.f);
}

// Adds the color of the sun to bright places, and darkens the others. Adding keeps colors strong.
void PaintLight(const GroundTheme& theme, const GroundLayer& layer) {
    constexpr float cellSize = .55f;  // world units
    layer.ForEachCell({cellSize, cellSize}, 0, [&](GroundLayer::Cell cell) {
        constexpr Vec corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        Renderer::Vertex sunny[4], shady[4];
        bool isSunny = false, isShady = false;
        for (int i = 0; i < 4; i++) {
            const Point position{(cell.Column + corners[i].X) * cellSize, (cell.Row + corners[i].Y) * cellSize};
            const float brightness = GetBrightness(layer, position);
            const float sun = theme.Sun.A * std::max(0.f, brightness);
            const float shadow = theme.Shadow.A * std::max(0.f, -brightness);
            sunny[i] = {GroundLayer::ToPixel(position), {}, theme.Sun.WithAlpha(sun)};
            shady[i] = {GroundLayer::ToPixel(position), {}, theme.Shadow.WithAlpha(shadow)};
            isSunny |= sun > 0;
            isShady |= shadow > 0;
        }
        constexpr bool additive = true;
        if (isSunny) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), sunny, additive);
        if (isShady) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), shady);
    });
}

std::vector<GroundObject> FindObjectsAround(const GroundTheme& theme, const Rect& area) {
    constexpr float reach = 9;  // world units; more than the largest area around an object
    return findObjects ? findObjects(theme, area.Expanded(reach)) : std::vector<GroundObject>();
}
}  // namespace

void SetGroundObjectFinder(GroundObjectFinder finder) { findObjects = finder; }

void PaintGround(const GroundTheme& theme, const Rect& area) {
    const std::vector<GroundObject> objects = FindObjectsAround(theme, area);
    const bool isOpaque = theme.Base.A > 0;
    if (isOpaque) PaintBase(theme, {theme, 0, area, objects});
    for (size_t i = 0; i < theme.Layers.size(); i++)
        std::visit([&](const auto& layer) { PaintGroundLayer({theme, i, area, objects}, layer); }, theme.Layers[i]);
    if (isOpaque) PaintLight(theme, {theme, 0, area, objects});
}
