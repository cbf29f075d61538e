// Paths, lawns, water and other materials with a visible edge. Such a surface is higher or lower than the ground around
// it, and consists of several areas. These are visible from its upper end to its lower end:
//
//     raised:   light edge   sunken:   light edge of the ground
//               surface                dark side of the ground
//               dark side              surface
//               shadow                 light edge of the ground
//
// All areas have the same shape, but are moved or made smaller. The shape is a function `getDepth`, which returns the
// distance from a position to the edge in world units. It is negative outside of the shape.
#include <algorithm>

#include "engine/view/GroundContour.h"
#include "engine/view/GroundFringe.h"

namespace {
constexpr float LightWidth = .07f;  // width of the line where light falls on an edge, in world units

// Returns the shape after it has moved by `offset`. The depth at a position is then the old depth at the place from
// which the shape has come.
auto Move(auto getDepth, Vec offset) {
    return [=](Point position) { return getDepth(position - offset); };
}

// Returns the shape without a margin. `upperMargin` is free along its upper edge, and `sideMargin` along all edges.
auto Shrink(auto getDepth, float upperMargin, float sideMargin) {
    return [=](Point position) {
        return std::min(getDepth(position + Vec{0, upperMargin}), getDepth(position) - sideMargin);
    };
}

// Fills an area with a single color. The next area covers everything that is deeper than `edgeWidth`, so this function
// can leave most of it out.
void FillEdge(const GroundLayer& layer, Color color, float edgeWidth, auto getDepth) {
    const float coveredDepth = 2 * edgeWidth + 2 * GroundContour::ContourStep;
    if (color.A > 0) GroundContour::FillWhere(layer.Area, getDepth, color, coveredDepth);
}

void PaintRaisedSurface(const GroundLayer& layer, const GroundTheme::Surface& surface, float height) {
    constexpr Vec shadowOffset{.5f, -1.6f};  // for a height of 1
    constexpr float shadowStrength = .22f, darkness = .5f;
    constexpr float relativeSideWidth = .4f;  // the light edge is widest at the top
    const Color shadow = Lerp(surface.Edge, {.02f, .02f, .12f}, darkness).WithAlpha(shadowStrength * surface.Edge.A);
    const float lightWidth = surface.Light.A > 0 ? LightWidth : 0;
    auto getDepth = [&](Point position) { return layer.GetDepth(surface, position); };
    FillEdge(layer, shadow, height * 2, Move(getDepth, shadowOffset * height));
    FillEdge(layer, surface.Edge, height, Move(getDepth, {0, -height}));
    FillEdge(layer, surface.Light, LightWidth, getDepth);
    GroundContour::FillWhere(layer.Area, Shrink(getDepth, lightWidth, lightWidth * relativeSideWidth), surface.Color);
}

void PaintSunkenSurface(const GroundLayer& layer, const GroundTheme::Surface& surface, float stepDown) {
    constexpr float relativeSideWidth = .25f;  // width of the dark side at the left and right edge
    auto getDepth = [&](Point position) { return layer.GetDepth(surface, position); };
    auto getDepthWithLightEdge = [&](Point position) { return getDepth(position) + LightWidth; };
    FillEdge(layer, surface.Light, stepDown + LightWidth, getDepthWithLightEdge);
    FillEdge(layer, surface.Edge, stepDown, getDepth);
    GroundContour::FillWhere(layer.Area, Shrink(getDepth, stepDown, stepDown * relativeSideWidth), surface.Color);
}

// Without a step and without light and dark edges.
void PaintFadingSurface(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    auto getDepth = [&](Point position) { return layer.GetDepth(surface, position); };
    GroundContour::FillFading(layer.Area, getDepth, surface.Color, surface.FadeWidth);
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    const bool isRaised = surface.StepDown < 0;
    if (surface.FadeWidth > 0) PaintFadingSurface(layer, surface);
    else if (isRaised) PaintRaisedSurface(layer, surface, -surface.StepDown);
    else PaintSunkenSurface(layer, surface, surface.StepDown);
    if (surface.Fringe) PaintFringe(layer, surface);
}
