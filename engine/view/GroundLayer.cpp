// Answers questions about a place on the ground, so that a layer can decide what to draw there. A theme is a stack of
// layers, and the highest one that covers a place is visible:
//
//     2  Paving       patches of stones
//     1  Surface      a path, which lies a step lower than the ground around it
//     0  Decoration   tufts of grass; not drawn where layer 1 or 2 covers the ground
//        the ground below all layers
//
// Surfaces and pavings have a shape. The depth of a place is its distance from the edge of a shape: positive inside, 0
// on the edge, and negative outside.
#include "engine/view/GroundLayer.h"

#include <algorithm>
#include <cmath>
#include <span>

Point GroundLayer::GetRandomPosition(Cell cell, Vec cellSize, float maxOffset) const {
    const Vec positionInCells{cell.Column + .5f + maxOffset * GetVariation(cell, OffsetX),
                              cell.Row + .5f + maxOffset * GetVariation(cell, OffsetY)};
    return Point() + positionInCells.ScaledBy(cellSize);
}

float GroundLayer::GetGroupDensity(Cell cell) const {
    constexpr float groupSize = 4;  // in cells
    constexpr float contrast = 2.2f;
    const float density = GroundNoise::GetSmoothValue(cell.Column / groupSize, cell.Row / groupSize, int(index));
    return 2 * SmoothStep(std::clamp((density - .5f) * contrast + .5f, 0.f, 1.f));
}

namespace {
// Whether a layer can hide everything below it. Decorations and painted lines cannot.
bool IsOpaque(const GroundTheme::Layer& layer) {
    constexpr float minAlpha = .5f, minFrequency = .5f;  // a paving with few stones shows the ground between them
    if (auto* surface = std::get_if<GroundTheme::Surface>(&layer)) return surface->Color.A > minAlpha;
    auto* paving = std::get_if<GroundTheme::Paving>(&layer);
    return paving && paving->Color.A > minAlpha && paving->Frequency > minFrequency;
}

// Whether a surface is only a little higher or lower than the ground, so that it does not interrupt it.
bool IsFurrow(const GroundTheme::Layer& layer) {
    constexpr float maxHeight = .08f;  // world units
    auto* surface = std::get_if<GroundTheme::Surface>(&layer);
    return surface && !surface->IsLiquid && surface->StepDown != 0 && std::fabs(surface->StepDown) <= maxHeight;
}

const GroundShape& GetShape(const GroundTheme::Layer& layer) {
    if (auto* surface = std::get_if<GroundTheme::Surface>(&layer)) return *surface;
    return std::get<GroundTheme::Paving>(layer);
}
}  // namespace

bool GroundLayer::IsCovered(Point position) const {
    constexpr float margin = .15f;  // world units around the layers above, because their edges are visible there
    return std::ranges::any_of(std::span(theme.Layers).subspan(index + 1), [&](const GroundTheme::Layer& layer) {
        return IsOpaque(layer) && GetDepth(GetShape(layer), position) > -margin;
    });
}

// Returns false on covered ground and near each visible step.
bool GroundLayer::IsEven(Point position) const {
    constexpr float maxDistance = .4f;  // from the edge of a step, in world units
    return !IsCovered(position) && std::ranges::none_of(theme.Layers, [&](const GroundTheme::Layer& layer) {
        auto* surface = std::get_if<GroundTheme::Surface>(&layer);
        const bool hasStep = surface && surface->StepDown != 0 && surface->Edge.A > 0 && !IsFurrow(layer);
        return hasStep && std::fabs(GetDepth(*surface, position)) < maxDistance;
    });
}

int GroundLayer::GetHighestLayerAt(Point position) const {
    for (size_t i = theme.Layers.size(); i-- > 0;) {
        const GroundTheme::Layer& layer = theme.Layers[i];
        if (IsOpaque(layer) && !IsFurrow(layer) && GetDepth(GetShape(layer), position) > 0) return int(i);
    }
    return -1;
}

// Only looks at the nearest surface or paving. Without any, this layer lies on the ground itself, which is everywhere.
bool GroundLayer::IsOnSurfaceBelow(Point position) const {
    constexpr float margin = .25f;  // world units from the edge of the surface
    for (size_t i = index; i-- > 0;) {
        if (auto* surface = std::get_if<GroundTheme::Surface>(&theme.Layers[i]))
            return GetDepth(*surface, position) > margin;
        if (auto* paving = std::get_if<GroundTheme::Paving>(&theme.Layers[i]))
            return GetDepth(*paving, position) > margin;
    }
    return true;
}

Color GroundLayer::ChangeBrightness(Color color, float change) {
    const float factor = 1 + change;
    return {std::min(1.f, color.R * factor), std::min(1.f, color.G * factor), std::min(1.f, color.B * factor), color.A};
}

void GroundLayer::DrawPicture(const Picture& picture, Point position, float size, Color tint, bool isMirrored,
                              float rotation) {
    const Vec scale{isMirrored ? -1.f : 1.f, 1};
    Renderer::TransformScope transform(Transform::Create(ToPixel(position), scale, rotation));
    picture.Draw(Rect::FromCenter({}, picture.Size() * size), tint);
}
