#include "engine/view/Lightning.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"

COMPONENT(Lightning);

namespace {
// Returns a pseudo-random number from 0 to 1. Does not affect the random numbers of the game.
float GetNoise(int index, int seed) {
    // A usual formula for noise: the decimal places of a large sine look random.
    const float value = std::sin(float(index) * 12.9898f + float(seed) * 78.233f) * 43758.5f;
    return value - std::floor(value);
}

// Returns the corners of a jagged line. They are alternately on the left and on the right of the straight line.
std::vector<Point> CreateJaggedLine(Point start, Point end, int seed) {
    constexpr int segmentCount = 5;
    constexpr float minOffset = .16f, maxOffset = .42f;  // from the straight line, in segments
    constexpr float maxShift = .3f;                      // along the straight line, in segments
    const Vec segment = (end - start) / segmentCount, left{-segment.Y, segment.X};
    std::vector<Point> corners{start};
    for (int i = 1; i < segmentCount; i++) {
        const float side = (i + seed) % 2 ? 1.f : -1.f;
        const float offset = Lerp(minOffset, maxOffset, GetNoise(i, seed));
        const float shift = Lerp(-maxShift, maxShift, GetNoise(segmentCount + i, seed));
        corners.push_back(start + segment * (float(i) + shift) + left * (side * offset));
    }
    corners.push_back(end);
    return corners;
}

// Returns a number that differs between flashes of lightning, also between those that strike at the same time.
int GetSeed(double startTime, Point position) {
    constexpr int seedsPerSecond = 60, seedsPerUnit = 10, seedCount = 1000;
    const long timeSeed = std::lround(startTime * seedsPerSecond);
    const long placeSeed = std::lround(std::abs(position.X) * seedsPerUnit);
    return int((timeSeed + placeSeed) % seedCount);
}
}  // namespace

void Lightning::OnEnable() { startTime = GetAnimationTime(Owner()).Now; }

// The shape of the bolt only depends on the time and place at which it strikes, so it does not flicker.
void Lightning::Draw(const Rect&, bool) {
    const float remainingLife = 1 - float(GetAnimationTime(Owner()).Now - startTime) / Life;
    if (remainingLife <= 0) return;
    const int seed = GetSeed(startTime, Owner().WorldPosition());
    const float side = seed % 2 ? -1.f : 1.f;  // from which the lightning comes
    const Point sky{side * From.X * PixelsPerUnit, -From.Y * PixelsPerUnit}, ground{0, 0};
    const std::vector<Point> corners = CreateJaggedLine(sky, ground, seed);

    constexpr float thinningExponent = .25f;  // the bolt keeps most of its width until shortly before the end
    constexpr float widthInSky = .65f, coreWidth = .5f;  // fractions of the width at the ground, and of the whole width
    constexpr int tipLength = 1;                         // the first segment is pointed
    constexpr ::Color white;
    const float width = Width * SizeFactor * PixelsPerUnit * std::pow(remainingLife, thinningExponent);
    const Range edge{width * widthInSky, width}, core{edge.From * coreWidth, edge.To * coreWidth};
    DrawRibbon(corners, edge, ApplyTone(Tone, Color).WithAlpha(Opacity), tipLength);
    DrawRibbon(corners, core, white.WithAlpha(Opacity), tipLength);
}
