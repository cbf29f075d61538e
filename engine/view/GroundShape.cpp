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
// Returns the height of a random landscape, mostly from .2 to .8. Its hills have a length of about 1.
float GetHeight(float x, float y, int seed) {
    constexpr float detailFrequency = 2.3f, detailShare = .2f;
    const float hills = GroundNoise::GetSmoothValue(x, y, seed);
    const float details = GroundNoise::GetSmoothValue(x * detailFrequency, y * detailFrequency, seed + 1);
    return Lerp(hills, details, detailShare);
}

// Returns the height above which the landscape covers this share of the ground. For example, half of the landscape is
// higher than .5.
float GetThreshold(float share) {
    constexpr float averageHeight = .5f, heightRange = .62f;  // measured in GetHeight()
    return averageHeight + (.5f - share) * heightRange;
}

// Rotates the landscape by 30 degrees, because its horizontal and vertical edges would look like rectangles.
Vec RotateLandscape(Point position) {
    constexpr float cosine = .86f, sine = .51f;
    return {position.X * cosine + position.Y * sine, position.Y * cosine - position.X * sine};
}

// The patches are all parts of a random landscape that are above a threshold. Returns an approximate depth, because the
// slope of the landscape varies.
float GetDepthInPatches(const GroundShape& shape, Point position) {
    constexpr float flatness = .8f;  // patches are wider than high
    constexpr int firstSeed = 40;
    constexpr float averageSlope = .9f;  // height per length of a patch
    const Vec rotated = RotateLandscape(position);
    const float height =
        GetHeight(rotated.X / shape.PatchSize, rotated.Y / (shape.PatchSize * flatness), firstSeed + shape.Seed);
    const float heightAboveEdge = height - GetThreshold(shape.PatchShare);
    return heightAboveEdge * shape.PatchSize / averageSlope;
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

// Returns the depth without the islands. Stripes get thinner before an island.
float LeaveOutIslands(const GroundShape& shape, float depth, float depthOutsideIslands) {
    const bool isBesideIsland = shape.TaperLength > 0 && depthOutsideIslands < shape.TaperLength;
    if (isBesideIsland) depth -= shape.Width / 2 * (1 - depthOutsideIslands / shape.TaperLength);
    return std::min(depth, depthOutsideIslands);
}
}  // namespace

float GroundShape::GetStripeCenter(int stripeIndex, float along) const {
    constexpr float curveLength = 11;       // world units
    const int seed = IsHorizontal ? 1 : 0;  // so that horizontal and vertical stripes have different curves
    const float curve = GroundNoise::GetSmoothValue(along / curveLength, float(stripeIndex), seed) * 2 - 1;
    return Shift + stripeIndex * Spacing + Bend * curve;
}

float GroundShape::GetDistanceFromStripe(Point position) const {
    const float along = IsHorizontal ? position.X : position.Y;
    const float across = IsHorizontal ? position.Y : position.X;
    const float stripeIndex = (across - Shift) / Spacing;  // with the fraction of the way to the next stripe
    // Curved stripes can be nearer than the nearest straight line.
    const float reach = .5f + Bend / Spacing;
    float distance = Spacing;
    for (int stripe = int(std::ceil(stripeIndex - reach)); stripe <= stripeIndex + reach; stripe++)
        distance = std::min(distance, std::fabs(across - GetStripeCenter(stripe, along)));
    return distance;
}

GroundShape GroundShape::WithoutYards() const {
    GroundShape shape = *this;
    shape.RadiusAroundObjects = 0;
    return shape;
}

float GroundShape::GetDepth(Point position, std::span<const GroundObject> objects) const {
    if (IsEverywhere()) return 1;  // there is no edge, so any positive depth is right
    float depth = FarOutside;
    constexpr float transitionToYards = 1;  // world units in which a road widens into the yard around an object
    if (HasStripes()) depth = Width / 2 - GetDistanceFromStripe(position);
    const bool isWiderAtIslands = HasStripes() && IslandRadius > 0 && TaperLength <= 0;
    if (isWiderAtIslands) depth += GetWideningAtIslands(*this, position, objects);
    if (HasPatches()) depth = GetDepthInPatches(*this, position);
    if (HasPaths()) depth = GetSmoothMax(depth, GetDepthInPaths(*this, position, objects), transitionToYards);
    if (IslandRadius > 0) depth = LeaveOutIslands(*this, depth, GetDepthOutsideIslands(*this, position, objects));
    if (HasYards()) depth = GetSmoothMax(depth, GetDepthInYards(*this, position, objects), transitionToYards);
    if (Roughness > 0) depth += Roughness * GetRoughnessAt(position);
    return depth;
}
