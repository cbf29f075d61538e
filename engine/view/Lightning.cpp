// Draws a flash of lightning: a jagged line with two side branches. Its shape depends only on the time of the flash, so
// it does not flicker while the lightning disappears.
#include "engine/view/Lightning.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"

COMPONENT(Lightning);

namespace {
// Returns a pseudo-random number from 0 to 1. The same arguments always give the same number, and the random numbers of
// the game are not affected.
float GetNoise(int index, int seed) {
    const float value = std::sin(float(index) * 12.9898f + float(seed) * 78.233f) * 43758.5f;
    return value - std::floor(value);
}

// Returns the corners of a jagged line. Neighboring corners are on opposite sides of the straight line.
std::vector<Point> CreateJaggedLine(Point start, Point end, int seed) {
    constexpr float lengthPerSegment = 62;                 // pixels
    constexpr float minOffset = .12f, offsetRange = .26f;  // sideways; multiples of a segment's length
    constexpr float maxShift = .25f;                       // along the line; a multiple of a segment's length
    constexpr int shiftNoise = 40;                         // so that both random numbers of a corner are different
    const int segmentCount = std::max(2, int(Distance(start, end) / lengthPerSegment));
    const Vec forwards = Direction(end - start);
    const Vec sideways{-forwards.Y, forwards.X};
    float side = seed % 2 ? -1.f : 1.f;
    std::vector<Point> corners{start};
    for (int i = 1; i < segmentCount; i++) {
        const float offset = lengthPerSegment * (minOffset + offsetRange * GetNoise(i, seed));
        const float shift = maxShift * (2 * GetNoise(i + shiftNoise, seed) - 1);
        const Point straightCorner = Lerp(start, end, (float(i) + shift) / float(segmentCount));
        corners.push_back(straightCorner + sideways * (side * offset));
        side = -side;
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

// Returns a number that differs between flashes of lightning.
int GetSeed(double startTime) {
    constexpr int seedsPerSecond = 60, seedCount = 1000;
    return int(std::lround(startTime * seedsPerSecond)) % seedCount;
}

// Returns how much of the width is left. `progress` is the elapsed fraction of the lifetime.
float GetRemainingWidth(float progress) {
    constexpr float shrinkStart = .8f;
    return std::min(1.f, (1 - progress) / (1 - shrinkStart));
}
}  // namespace

void Lightning::OnEnable() { startTime = GetAnimationTime(Owner()).Now; }

void Lightning::Draw(const Rect&, bool) {
    const float progress = float(GetAnimationTime(Owner()).Now - startTime) / Life;
    if (progress >= 1) return;
    const Point sky{From.X * PixelsPerUnit, -From.Y * PixelsPerUnit}, ground{0, 0};
    const float width = Width * SizeFactor * PixelsPerUnit * GetRemainingWidth(progress);
    const std::vector<Branch> branches = CreateBranches(sky, ground, width, GetSeed(startTime));
    auto drawLayer = [&](float relativeWidth, ::Color color, auto drawRibbon) {
        for (const Branch& branch : branches) {
            const Range layerWidth{branch.Width.From * relativeWidth, branch.Width.To * relativeWidth};
            drawRibbon(branch.Corners, layerWidth, color.WithAlpha(color.A * Opacity), branch.TipLength);
        }
    };
    constexpr float glowWidth = 5, glowOpacity = .5f, edgeWidth = 2;  // widths relative to the white line
    const ::Color edge = ApplyTone(Tone, Color).WithAlpha(1), white;
    drawLayer(glowWidth, edge.WithAlpha(glowOpacity), DrawGlowingRibbon);
    drawLayer(edgeWidth, edge, DrawRibbon);
    drawLayer(1, white, DrawRibbon);
}
