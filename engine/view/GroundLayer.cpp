#include "engine/view/GroundLayer.h"

#include <algorithm>
#include <span>

float GroundLayer::GetGroupDensity(Cell cell) const {
    constexpr float groupSize = 3;  // in cells
    const float density = GroundNoise::GetSmoothValue(cell.Column / groupSize, cell.Row / groupSize, int(index));
    return 2 * SmoothStep(density);
}

bool GroundLayer::IsCovered(Point position) const {
    constexpr float margin = .15f;  // world units
    auto covers = [&](const GroundTheme::Layer& layer) {
        if (auto* surface = std::get_if<GroundTheme::Surface>(&layer))
            return surface->TransitionWidth <= 0 && GetDepth(*surface, position) > -margin;
        auto* paving = std::get_if<GroundTheme::Paving>(&layer);
        return paving && paving->Color.A > .5f && paving->Often > .5f && GetDepth(*paving, position) > -margin;
    };
    return std::ranges::any_of(std::span(theme.Layers).subspan(index + 1), covers);
}

bool GroundLayer::IsOnSurfaceBelow(Point position) const {
    constexpr float margin = .25f;  // world units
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
