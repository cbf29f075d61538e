#include "engine/view/Lightning.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"

COMPONENT(Lightning);

namespace {
// Returns a pseudo-random number from 0 to 1. Does not affect the random numbers of the game.
float GetNoise(int index, int seed) {
    const float value = std::sin(float(index) * 12.9898f + float(seed) * 78.233f) * 43758.5f;
    return value - std::floor(value);
}

// Returns the corners of a jagged line. Neighboring corners are on opposite sides of the straight line.
std::vector<Point> CreateJaggedLine(Point start, Point end, int seed) {
    constexpr float lengthPerSegment = 62;                 // pixels
    constexpr float minOffset = .12f, offsetRange = .26f;  // multiples of a segment's length
    const int segmentCount = std::max(2, int(Distance(start, end) / lengthPerSegment));
    const Vec forwards = Direction(end - start);
    const Vec sideways{-forwards.Y, forwards.X};
    std::vector<Point> corners{start};
    for (int i = 1; i < segmentCount; i++) {
        const float side = (i + seed) % 2 ? 1.f : -1.f;
        const float offset = lengthPerSegment * (minOffset + offsetRange * GetNoise(i, seed));
        const float fraction = (float(i) + .5f * GetNoise(i + 40, seed) - .25f) / float(segmentCount);
        corners.push_back(Lerp(start, end, fraction) + sideways * (side * offset));
    }
    corners.push_back(end);
    return corners;
}

struct Branch {
    std::vector<Point> Corners;
    Range Width;        // in pixels
    int TipLength = 0;  // number of corners in the sharp tip at the start
};

// Returns the lightning itself, which becomes wider towards the ground, and two pointed side branches.
std::vector<Branch> CreateBranches(Point start, Point end, float width, int seed) {
    constexpr float startWidth = .6f, branchWidth = .7f;   // fractions of the width at the ground
    constexpr float branchStarts[] = {.42f, .7f};          // fractions of the way to the ground
    constexpr float branchAngle = 38, branchLength = .2f;  // degrees; fraction of the whole length
    const std::vector<Point> trunk = CreateJaggedLine(start, end, seed);
    constexpr int tipLength = 2;  // corners
    std::vector<Branch> branches{{trunk, {width * startWidth, width}, tipLength}};
    float side = seed % 2 ? 1.f : -1.f;
    for (float branchStart : branchStarts) {
        const Point corner = trunk[size_t(branchStart * float(trunk.size() - 1))];
        const Vec direction = (end - start).Rotated(branchAngle * side) * branchLength;
        branches.push_back({CreateJaggedLine(corner, corner + direction, seed + int(side)), {width * branchWidth, 0}});
        side = -side;
    }
    return branches;
}
}  // namespace

void Lightning::OnEnable() { startTime = GetAnimationTime(Owner()).Now; }

void Lightning::Draw(const Rect&, bool) {
    const float progress = float(GetAnimationTime(Owner()).Now - startTime) / Life;
    if (progress >= 1) return;
    constexpr int seedsPerSecond = 60, seedCount = 1000;
    const int seed = int(std::lround(startTime * seedsPerSecond)) % seedCount;
    const Point start{From.X * PixelsPerUnit, -From.Y * PixelsPerUnit}, end;
    const float width = Width * SizeFactor * PixelsPerUnit;
    constexpr float shrinkStart = .8f;  // fraction of the life
    const float shareOfWidth = std::min(1.f, (1 - progress) / (1 - shrinkStart));
    constexpr ::Color white;
    const ::Color edge = ApplyTone(Tone, Color);
    const std::vector<Branch> branches = CreateBranches(start, end, width * shareOfWidth, seed);
    const auto drawLayer = [&branches](float relativeWidth, ::Color color, auto draw) {
        for (const Branch& branch : branches)
            draw(branch.Corners, {branch.Width.From * relativeWidth, branch.Width.To * relativeWidth}, color,
                 branch.TipLength);
    };
    constexpr float glowWidth = 5, glowOpacity = .5f, edgeWidth = 2;  // widths relative to the white line
    drawLayer(glowWidth, edge.WithAlpha(Opacity * glowOpacity), DrawGlowingRibbon);
    drawLayer(edgeWidth, edge.WithAlpha(Opacity), DrawRibbon);
    drawLayer(1, white.WithAlpha(Opacity), DrawRibbon);
}
