// Finds water and other liquids at the position of a figure, for example to draw ripples around it:
//
//   1. Drawing functions only know drawing coordinates. So while the scene is drawn, a GroundLiquidScope provides its
//      grounds and the transform to the world.
//   2. FindLiquidAt() first looks for a LiquidPool, and then for the visible layer of the uppermost ground.
#include "engine/view/GroundLiquid.h"

#include <algorithm>
#include <ranges>

#include "engine/pictures/Renderer.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundLayerMap.h"
#include "engine/view/LiquidPool.h"

namespace {
struct DrawnScene {
    std::span<const Ground* const> Grounds;  // empty if none of them has a liquid
    Transform WorldToScreen;
};
std::optional<DrawnScene> drawnScene;  // nullopt = no scene is being drawn

// Returns the color of a liquid layer, and nullopt for all others.
std::optional<Color> FindLiquidColor(const GroundTheme::Layer& layer) {
    if (const auto* surface = std::get_if<GroundTheme::Surface>(&layer))
        return surface->IsLiquid ? std::optional(surface->Color) : std::nullopt;
    const auto* decoration = std::get_if<GroundTheme::Decoration>(&layer);
    return decoration && decoration->LiquidColor.A > 0 ? std::optional(decoration->LiquidColor) : std::nullopt;
}

bool HasLiquid(const Ground* ground) {
    const GroundTheme& theme = *ground->Theme;
    return theme.IsLiquid ||
           std::ranges::any_of(theme.Layers, [](const auto& layer) { return FindLiquidColor(layer).has_value(); });
}
}  // namespace

GroundLiquidScope::GroundLiquidScope(std::span<const Ground* const> grounds, const Transform& worldToDrawing) {
    const bool hasLiquid = std::ranges::any_of(grounds, HasLiquid);
    const Transform worldToScreen = Renderer::GetCurrentTransform() * worldToDrawing;
    drawnScene = {hasLiquid ? grounds : std::span<const Ground* const>(), worldToScreen};
}

GroundLiquidScope::~GroundLiquidScope() { drawnScene.reset(); }

bool IsLava(Color liquid) {
    constexpr float minRed = .5f, minRedness = .25f;  // mud is less red
    return liquid.R > minRed && liquid.R - liquid.G > minRedness;
}

std::optional<Color> FindLiquidAt(Point position) {
    if (!drawnScene) return {};
    const Point screenPosition = Renderer::GetCurrentTransform().Apply(position);
    const Point worldPosition = drawnScene->WorldToScreen.ApplyInverse(screenPosition);
    if (const LiquidPool* pool = LiquidPool::FindAt(worldPosition)) return pool->Color;

    for (const Ground* ground : drawnScene->Grounds | std::views::reverse) {  // from top to bottom
        if (!ground->GetArea().Contains(worldPosition)) continue;
        const GroundTheme& theme = *ground->Theme;
        const int layer = FindVisibleGroundLayer(theme, worldPosition);
        if (layer >= 0) return FindLiquidColor(theme.Layers[layer]);
        const bool isOpaque = theme.Base.A > 0;  // otherwise, the ground below it is visible
        if (isOpaque) return theme.IsLiquid ? std::optional(theme.Base) : std::nullopt;
    }
    return {};
}
