// The shape of a layer on the ground. GetDepth() at the end combines simple shapes by their depth, which is the
// distance from a position to the edge:
//
//     -2 = two units outside     0 = on the edge     2 = two units inside
//
// So the larger depth of two shapes is the depth of both shapes together, and the smaller one that of their overlap.
#include "engine/view/GroundShape.h"

#include <algorithm>
#include <cmath>

#include "engine/view/GroundNoise.h"
#include "engine/view/GroundYards.h"

namespace {
float GetDepthInStripes(const GroundShape& shape, Point position) {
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

// Returns the height of a random landscape, mostly from .2 to .8. Its hills have a length of about 1.
float GetHeight(float x, float y, int seed) {
    constexpr float detailFrequency = 2.3f, detailShare = .2f;
    const float hills = GroundNoise::GetSmoothValue(x, y, seed);
    const float details = GroundNoise::GetSmoothValue(x * detailFrequency, y * detailFrequency, seed + 1);
    return Lerp(hills, details, detailShare);
}

// The patches are all parts of a random landscape that are above a threshold. Returns an approximate depth, because the
// slope of the landscape varies.
float GetDepthInPatches(const GroundShape& shape, Point position) {
    constexpr float flatness = .8f;  // patches are wider than high
    constexpr int firstSeed = 40;
    // Properties of the landscape. They turn the share into a height above which patches begin, and heights into
    // distances.
    constexpr float averageHeight = .5f, heightRange = .62f, averageSlope = .9f;
    // The landscape is turned, because its horizontal and vertical edges would look like rectangles.
    constexpr Vec axis{.86f, .51f};
    const float x = (position.X * axis.X + position.Y * axis.Y) / shape.PatchSize;
    const float y = (position.Y * axis.X - position.X * axis.Y) / (shape.PatchSize * flatness);
    const float height = GetHeight(x, y, firstSeed + shape.Seed);
    const float threshold = averageHeight + (.5f - shape.PatchShare) * heightRange;
    return (height - threshold) * shape.PatchSize / averageSlope;
}

// Returns a random change of the depth, which makes an edge irregular. The average change is 0.
float GetRoughnessAt(Point position) {
    constexpr float coarseFrequency = .6f, fineFrequency = 1.7f;  // per world unit
    constexpr float coarseStrength = 1.4f, fineStrength = .6f;
    constexpr int coarseSeed = 31, fineSeed = 32;
    const float coarse =
        GroundNoise::GetSmoothValue(position.X * coarseFrequency, position.Y * coarseFrequency, coarseSeed);
    const float fine = GroundNoise::GetSmoothValue(position.X * fineFrequency, position.Y * fineFrequency, fineSeed);
    return coarse * coarseStrength + fine * fineStrength - 1;
}
}  // namespace

float GroundShape::GetStripeCenter(int stripeIndex, float along) const {
    constexpr float curveLength = 11;       // world units
    const int seed = IsHorizontal ? 1 : 0;  // so that horizontal and vertical stripes have different curves
    const float curve = GroundNoise::GetSmoothValue(along / curveLength, float(stripeIndex), seed) * 2 - 1;
    return Shift + stripeIndex * Spacing + Bend * curve;
}

float GroundShape::GetDepth(Point position, std::span<const GroundObject> objects) const {
    if (IsEverywhere()) return 1;           // there is no edge, so any positive depth is right
    constexpr float transitionToYards = 1;  // world units in which a road widens into the yard around an object
    float depth = FarOutside;
    if (Width > 0) depth = GetDepthInStripes(*this, position);
    else if (PatchShare > 0) depth = GetDepthInPatches(*this, position);
    if (PathWidth > 0) depth = GetSmoothMax(depth, GetDepthInPaths(*this, position, objects), transitionToYards);
    if (IslandRadius > 0) {
        const float depthOutsideIslands = GetDepthOutsideIslands(*this, position, objects);
        if (TaperLength > 0 && depthOutsideIslands < TaperLength)
            depth -= Width / 2 * (1 - depthOutsideIslands / TaperLength);
        depth = std::min(depth, depthOutsideIslands);
    }
    if (RadiusAroundObjects > 0)
        depth = GetSmoothMax(depth, GetDepthInYards(*this, position, objects), transitionToYards);
    if (Roughness > 0) depth += Roughness * GetRoughnessAt(position);
    return depth;
}
