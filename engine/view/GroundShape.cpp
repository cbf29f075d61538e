// The shapes of layers on the ground: stripes, random patches and areas around large objects. All lengths are world
// units.
#include <algorithm>
#include <cmath>

#include "engine/view/GroundNoise.h"
#include "engine/view/GroundTheme.h"

namespace {
// Returns the distance to the edge of the nearest stripe.
float GetStripeDepth(const GroundShape& shape, Point position) {
    const float along = shape.IsHorizontal ? position.X : position.Y,
                across = shape.IsHorizontal ? position.Y : position.X;
    const int nearestStripe = int(std::round((across - shape.Shift) / shape.Spacing));
    const int reach = shape.Bend > 0 ? 1 : 0;  // the neighbors of a curved stripe can be nearer
    float depth = -shape.Spacing;
    for (int stripe = nearestStripe - reach; stripe <= nearestStripe + reach; stripe++) {
        const float distanceFromCenter = std::fabs(across - shape.GetStripeCenter(stripe, along));
        depth = std::max(depth, shape.Width / 2 - distanceFromCenter);
    }
    return depth;
}

// Returns the approximate distance to the edge of the nearest patch.
float GetPatchDepth(const GroundShape& shape, Point position) {
    constexpr float detailFrequency = 2.3f;  // frequency of small details, as a multiple of the frequency of patches
    constexpr float detailShare = .2f;
    constexpr float relativeHeight = .8f;  // patches are wider than high
    constexpr int firstSeed = 40;
    // The noise has horizontal and vertical edges, which would look like rectangles.
    constexpr Vec axis{.86f, .51f};
    const float x = (position.X * axis.X + position.Y * axis.Y) / shape.PatchSize;
    const float y = (position.Y * axis.X - position.X * axis.Y) / (shape.PatchSize * relativeHeight);
    const float noise = GroundNoise::GetSmoothValue(x, y, firstSeed + shape.Seed);
    const float detail =
        GroundNoise::GetSmoothValue(x * detailFrequency, y * detailFrequency, firstSeed + shape.Seed + 1);
    const float height = Lerp(noise, detail, detailShare);
    // The patches are everything above this height. Most heights are between .2 and .8, and their average is .5.
    constexpr float heightRange = .62f;
    const float threshold = .5f + (.5f - shape.PatchShare) * heightRange;
    constexpr float slope = .9f;  // average change of the height per patch size
    return (height - threshold) * shape.PatchSize / slope;
}
// Returns the larger value, but with a smooth transition while the difference is below `smoothness`.
float GetSmoothMax(float a, float b, float smoothness) {
    const float closeness = std::max(0.f, smoothness - std::fabs(a - b));
    return std::max(a, b) + closeness * closeness / (4 * smoothness);
}

constexpr Vec LargeObjectShape{1.4f, 1};  // large objects are wider than high

// Returns the distance to the edge of a rectangle with round corners.
float GetDepthInRectangle(const Rect& rectangle, Point position) {
    constexpr float cornerRadius = .45f;
    const Vec offset = position - rectangle.Center(), halfSize = rectangle.Size() / 2;
    const Vec beyondCorner{std::fabs(offset.X) - halfSize.X + cornerRadius,
                           std::fabs(offset.Y) - halfSize.Y + cornerRadius};
    const float distance = Vec{std::max(beyondCorner.X, 0.f), std::max(beyondCorner.Y, 0.f)}.Length();
    return cornerRadius - distance - std::min(std::max(beyondCorner.X, beyondCorner.Y), 0.f);
}

// Returns the approximate distance to the edge of the nearest area around a large object.
float GetDepthAroundObjects(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float farAway = -20, smoothness = 1.5f;
    float depth = farAway;
    for (const GroundObject& object : objects) {
        if (!object.IsLarge) continue;
        if (shape.HasRectangles) {
            depth = std::max(depth, GetDepthInRectangle(shape.GetSquareAround(object), position));
        } else {
            const Vec offset = (position - object.Position).ScaledBy({1 / LargeObjectShape.X, 1 / LargeObjectShape.Y});
            depth = GetSmoothMax(depth, shape.RadiusAroundObjects - offset.Length(), smoothness);
        }
    }
    return depth;
}

// Returns the approximate distance to the nearest island around an object. It is negative on islands.
float GetDistanceToIslands(const GroundShape& shape, Point position, std::span<const GroundObject> objects) {
    constexpr float farAway = 20, largeIslandScale = 1.7f;
    float distance = farAway;
    for (const GroundObject& object : objects) {
        const Vec offset = position - object.Position;
        const Vec largeOffset = offset.ScaledBy({1 / LargeObjectShape.X, 1 / LargeObjectShape.Y});
        distance = std::min(distance, object.IsLarge ? largeOffset.Length() - shape.IslandRadius * largeIslandScale
                                                     : offset.Length() - shape.IslandRadius);
    }
    return distance;
}
}  // namespace

float GroundShape::GetStripeCenter(int stripeIndex, float along) const {
    constexpr float curveLength = 11;       // world units
    const int seed = IsHorizontal ? 1 : 0;  // so that horizontal and vertical stripes have different curves
    const float curve = GroundNoise::GetSmoothValue(along / curveLength, float(stripeIndex), seed) * 2 - 1;
    return Shift + stripeIndex * Spacing + Bend * curve;
}

float GroundShape::GetDepth(Point position, std::span<const GroundObject> objects) const {
    if (IsEverywhere()) return 1;
    constexpr float farAway = -20, smoothness = 1;
    float depth = farAway;
    if (Width > 0) depth = GetStripeDepth(*this, position);
    else if (PatchShare > 0) depth = GetPatchDepth(*this, position);
    if (IslandRadius > 0) depth = std::min(depth, GetDistanceToIslands(*this, position, objects));
    if (RadiusAroundObjects > 0)
        depth = GetSmoothMax(depth, GetDepthAroundObjects(*this, position, objects), smoothness);
    if (Roughness <= 0) return depth;
    constexpr float coarseFrequency = .6f, fineFrequency = 1.7f;  // per world unit
    constexpr int coarseSeed = 31, fineSeed = 32;
    const float coarse =
        GroundNoise::GetSmoothValue(position.X * coarseFrequency, position.Y * coarseFrequency, coarseSeed);
    const float fine = GroundNoise::GetSmoothValue(position.X * fineFrequency, position.Y * fineFrequency, fineSeed);
    constexpr float coarseStrength = 1.4f, fineStrength = .6f;
    return depth + Roughness * (coarse * coarseStrength + fine * fineStrength - 1);  // the average change is 0
}

Rect GroundShape::GetSquareAround(const GroundObject& object) const {
    // All layers of a yard have the same outline, and each keeps the same distance from it on all sides.
    constexpr float outlineRadius = 2.7f;
    constexpr float overlap = 1;  // with the yard of a neighbor, so that no border is visible between them
    const Rect outline = Rect::FromCenter(object.Position, LargeObjectShape * (2 * outlineRadius));
    auto snap = [](float coordinate) { return std::round(coordinate / SquareGrid) * SquareGrid; };
    const float margin = RadiusAroundObjects - outlineRadius;
    const float left = snap(outline.X) - (object.HasYardOnLeft ? overlap : margin);
    const float right = snap(outline.MaxX()) + (object.HasYardOnRight ? overlap : margin);
    const float bottom = snap(outline.Y) - margin, top = snap(outline.MaxY()) + margin;
    return {left, bottom, right - left, top - bottom};
}
