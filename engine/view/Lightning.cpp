// Draws a flash of lightning: a jagged line from the sky to the ground, with a side branch to the left and one to the
// right. Its shape depends only on the time and place of the flash, so it does not flicker while the lightning
// disappears.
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
    constexpr float segmentLength = 84;  // pixels
    // How far a corner can be beside the straight line, and how far it can move along this line. Both are multiples of
    // a segment's length.
    constexpr float minOffset = .12f, maxOffset = .38f, maxShift = .25f;
    constexpr int firstShiftIndex = 40;  // in the random numbers; those before it are for the offsets
    const int segmentCount = std::max(2, int(Distance(start, end) / segmentLength));
    const Vec forwards = Direction(end - start);
    const Vec sideways{-forwards.Y, forwards.X};
    float side = seed % 2 ? -1.f : 1.f;
    std::vector<Point> corners{start};
    for (int i = 1; i < segmentCount; i++) {
        const float offset = segmentLength * Lerp(minOffset, maxOffset, GetNoise(i, seed));
        const float shift = maxShift * (2 * GetNoise(firstShiftIndex + i, seed) - 1);
        const Point straightCorner = Lerp(start, end, (float(i) + shift) / float(segmentCount));
        corners.push_back(straightCorner + sideways * (side * offset));
        side = -side;
    }
    corners.push_back(end);
    return corners;
}

struct JaggedLine {
    std::vector<Point> Corners;
    Range Width;  // in pixels, from the start to the end
};

// Returns the main line, which becomes wider towards the ground, and two side branches, which end in a point.
std::vector<JaggedLine> CreateLines(Point sky, Point ground, float width, int seed) {
    constexpr float widthInSky = .5f, branchWidth = .7f;  // fractions of the width at the ground
    constexpr float branchStarts[] = {.7f, .87f};         // fractions of the way to the ground
    constexpr float branchAngle = 38;                     // degrees
    constexpr float branchLength = .09f;                  // fraction of the distance between sky and ground
    const std::vector<Point> mainCorners = CreateJaggedLine(sky, ground, seed);
    std::vector<JaggedLine> lines{{.Corners = mainCorners, .Width = {width * widthInSky, width}}};
    int side = seed % 2 ? 1 : -1;
    for (float branchStart : branchStarts) {
        const Point start = mainCorners[size_t(branchStart * float(mainCorners.size() - 1))];
        const Point end = start + (ground - sky).Rotated(branchAngle * float(side)) * branchLength;
        const int branchSeed = seed + side;  // so that both branches have different shapes
        lines.push_back({.Corners = CreateJaggedLine(start, end, branchSeed), .Width = {width * branchWidth, 0}});
        side = -side;
    }
    return lines;
}

// Returns a number that differs between flashes of lightning, also between those that strike at the same time.
int GetSeed(double startTime, Point position) {
    constexpr int seedsPerSecond = 60, seedsPerUnit = 10, seedCount = 1000;
    const long timeSeed = std::lround(startTime * seedsPerSecond);
    const long placeSeed = std::lround(std::abs(position.X) * seedsPerUnit);
    return int((timeSeed + placeSeed) % seedCount);
}

// Returns the factor of the width: lightning is wider in its first moment.
float GetWidthFactor(float age) {
    constexpr float strikeDuration = .06f, widthOfStrike = 2;
    return age < strikeDuration ? widthOfStrike : 1;
}

// Returns the opacity. `age` and `life` are in seconds.
float GetOpacity(float age, float life) {
    constexpr float fadeStart = .6f;  // fraction of the life
    return std::min(1.f, (1 - age / life) / (1 - fadeStart));
}
}  // namespace

void Lightning::OnEnable() { startTime = GetAnimationTime(Owner()).Now; }

void Lightning::Draw(const Rect&, bool) {
    const auto age = float(GetAnimationTime(Owner()).Now - startTime);
    if (age >= Life) return;
    const int seed = GetSeed(startTime, Owner().WorldPosition());
    const float side = seed % 2 ? -1.f : 1.f;
    const Point sky{side * From.X * PixelsPerUnit, -From.Y * PixelsPerUnit}, ground{0, 0};
    const float width = Width * SizeFactor * PixelsPerUnit * GetWidthFactor(age);
    const std::vector<JaggedLine> lines = CreateLines(sky, ground, width, seed);
    const float opacity = Opacity * GetOpacity(age, Life);
    // Draws all lines, which are `extraWidth` pixels wider than the white ones, except for pointed ends.
    auto drawLayer = [&](float extraWidth, ::Color color, auto drawRibbon) {
        for (const JaggedLine& line : lines) {
            const float endWidth = line.Width.To > 0 ? line.Width.To + extraWidth : 0;
            drawRibbon(line.Corners, Range{line.Width.From + extraWidth, endWidth}, color.WithAlpha(color.A * opacity),
                       /*tipLength=*/0);
        }
    };
    constexpr float glowWidth = 50, glowOpacity = .5f, edgeWidth = 10;  // widths in pixels
    const ::Color edge = ApplyTone(Tone, Color).WithAlpha(1), white;
    drawLayer(glowWidth, edge.WithAlpha(glowOpacity), DrawGlowingRibbon);
    drawLayer(edgeWidth, edge, DrawRibbon);
    drawLayer(0, white, DrawRibbon);
}
