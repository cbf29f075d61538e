// Answers questions about a place on the ground, so that a layer can decide what to draw there. A theme is a stack of
// layers, and the highest one that covers a place is visible:
//
//     2  Paving       patches of stones
//     1  Surface      a path, which lies a step lower than the ground around it
//     0  Decoration   tufts of grass; not drawn where layer 1 or 2 covers the ground
//        the ground below all layers
//
// Only surfaces and pavings have a shape. The depth of a place is its distance from the edge of a shape: positive
// inside, 0 on the edge, and negative outside. Each question allows another distance from the edge.
#include "engine/view/GroundLayer.h"

namespace {
// Returns nullptr for decorations, groups of pictures and painted lines.
const GroundShape* FindShape(const GroundTheme::Layer& layer) {
    if (auto* surface = std::get_if<GroundTheme::Surface>(&layer)) return surface;
    return std::get_if<GroundTheme::Paving>(&layer);
}

// Returns the shape in which a layer hides everything below it, or nullptr if the ground stays visible everywhere.
const GroundShape* FindOpaqueShape(const GroundTheme::Layer& layer) {
    constexpr float minAlpha = .5f, minFrequency = .5f;  // a paving with few stones shows the ground between them
    if (auto* surface = std::get_if<GroundTheme::Surface>(&layer))
        return surface->Color.A > minAlpha ? surface : nullptr;
    auto* paving = std::get_if<GroundTheme::Paving>(&layer);
    const bool isOpaque = paving && paving->Color.A > minAlpha && paving->Frequency > minFrequency;
    return isOpaque ? paving : nullptr;
}

// Whether a surface is only a little lower or higher than the ground, like the furrows and ridges of a field. Such a
// surface does not interrupt the ground.
bool IsFurrow(const GroundTheme::Surface& surface) {
    constexpr float maxHeight = .08f;  // world units
    return !surface.IsLiquid && surface.StepDown != 0 && std::fabs(surface.StepDown) <= maxHeight;
}

// Whether the edge of a surface is a visible step.
bool HasStep(const GroundTheme::Surface& surface) {
    return surface.StepDown != 0 && surface.Edge.A > 0 && !IsFurrow(surface);
}
}  // namespace

bool GroundLayer::IsCovered(Point position) const {
    constexpr float margin = .15f;  // world units around the layers above, because their edges are visible there
    for (size_t i = index + 1; i < theme.Layers.size(); i++) {
        const GroundShape* shape = FindOpaqueShape(theme.Layers[i]);
        if (shape && GetDepth(*shape, position) > -margin) return true;
    }
    return false;
}

bool GroundLayer::IsOnSurfaceBelow(Point position) const {
    constexpr float margin = .25f;  // world units from the edge of the surface
    for (size_t i = index; i-- > 0;)
        if (const GroundShape* nearestShape = FindShape(theme.Layers[i]))
            return GetDepth(*nearestShape, position) > margin;
    return true;  // this layer lies on the ground below all layers, which is everywhere
}

bool GroundLayer::IsEven(Point position) const {
    constexpr float minDistance = .4f;  // from a step, in world units
    if (IsCovered(position)) return false;
    for (const GroundTheme::Layer& layer : theme.Layers) {
        auto* surface = std::get_if<GroundTheme::Surface>(&layer);
        if (surface && HasStep(*surface) && std::fabs(GetDepth(*surface, position)) < minDistance) return false;
    }
    return true;
}

int GroundLayer::GetHighestLayerAt(Point position) const {
    for (size_t i = theme.Layers.size(); i-- > 0;) {
        auto* surface = std::get_if<GroundTheme::Surface>(&theme.Layers[i]);
        if (surface && IsFurrow(*surface)) continue;
        const GroundShape* shape = FindOpaqueShape(theme.Layers[i]);
        if (shape && GetDepth(*shape, position) > 0) return int(i);
    }
    return -1;  // the ground below all layers
}
