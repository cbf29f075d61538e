#include "engine/view/Lightning.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"

COMPONENT(Lightning);

namespace {
// A part of the lightning, which becomes narrower from `Start` to `End`.
struct Wedge {
    Point Start, End;
    float RelativeWidth;  // fraction of the lightning's width
};

// Returns a pseudo-random number from 0 to 1. Does not affect the random numbers of the game.
float GetNoise(int index, int seed) {
    const float value = std::sin(float(index) * 12.9898f + float(seed) * 78.233f) * 43758.5f;
    return value - std::floor(value);
}

// Adds a branch of two wedges, which leaves the lightning in this direction.
void AddBranch(std::vector<Wedge>& wedges, Point start, Vec direction, float length, float relativeWidth) {
    constexpr float bend = 35, secondWedgeLength = .7f;
    const Point middle = start + direction * length;
    const Vec secondDirection = direction.Rotated(direction.X > 0 ? -bend : bend);
    wedges.push_back({start, middle, relativeWidth});
    wedges.push_back({Lerp(start, middle, .8f), middle + secondDirection * (length * secondWedgeLength),
                      relativeWidth * secondWedgeLength});
}

// Returns lightning from `start` to `end`. Long and short wedges lean to opposite sides. Each wedge starts inside the
// narrow end of the previous one.
std::vector<Wedge> CreateWedges(Point start, Point end, int seed) {
    constexpr float lengthPerWedge = 90, narrowing = .4f, longShare = .66f, overlap = .12f;
    constexpr int minPairs = 2, maxPairs = 4;
    const float length = Distance(start, end);
    const int pairCount = std::clamp(int(length / (2 * lengthPerWedge)), minPairs, maxPairs);
    const Vec forwards = Direction(end - start);
    const Vec sideways = Vec{-forwards.Y, forwards.X} * (GetNoise(0, seed) < .5f ? -1.f : 1.f);
    std::vector<Wedge> wedges;
    Point wedgeStart = start;
    for (int i = 0; i < 2 * pairCount; i++) {
        const bool isLong = i % 2 == 0, isLast = i == 2 * pairCount - 1;
        const float fraction = (float(i / 2) + (isLong ? longShare : 1)) / float(pairCount);
        const float lean = length / float(pairCount) * (.14f + .14f * GetNoise(i + 1, seed)) * (isLong ? 1.f : -1.f);
        const Point wedgeEnd = isLast ? end : Lerp(start, end, fraction) + sideways * lean;
        const float width = 1 - narrowing * fraction;
        wedges.push_back({wedgeStart, wedgeEnd, width});
        const bool hasBranch = !isLast && GetNoise(i + 20, seed) < .5f;
        if (hasBranch)
            AddBranch(wedges, wedgeEnd, sideways * std::copysign(.8f, lean) + forwards * .6f, length * .13f,
                      width * .55f);
        wedgeStart = Lerp(wedgeEnd, wedgeStart, overlap);
    }
    return wedges;
}

// Draws all wedges in one color. `extraWidth` is in pixels.
void DrawWedges(const std::vector<Wedge>& wedges, float width, float extraWidth, Color color) {
    constexpr float endWidth = .3f;  // fraction of the width at the start
    for (const Wedge& wedge : wedges) {
        const float startWidth = width * wedge.RelativeWidth;
        const Vec overhang = Direction(wedge.End - wedge.Start) * extraWidth;
        const Point points[] = {wedge.Start - overhang * .3f, wedge.End + overhang};
        DrawRibbon(points, {startWidth + extraWidth, startWidth * endWidth + extraWidth * .6f}, color);
    }
}
}  // namespace

void Lightning::OnEnable() { startTime = GetAnimationTime(Owner()).Now; }

void Lightning::Draw(const Rect&, bool) {
    const float progress = float(GetAnimationTime(Owner()).Now - startTime) / Life;
    if (progress >= 1) return;
    constexpr float secondFlash = .35f, fadeStart = .6f;  // fractions of the life
    constexpr int seedsPerSecond = 60, secondShape = 7;
    const int seed = int(std::lround(startTime * seedsPerSecond)) % 1000 + (progress < secondFlash ? 0 : secondShape);
    const auto toPixels = [](Point point) { return Point{point.X * PixelsPerUnit, -point.Y * PixelsPerUnit}; };
    const std::vector<Wedge> wedges = CreateWedges(toPixels(From), {}, seed);

    const float age = progress < secondFlash ? progress : progress - secondFlash;
    const float width = Width * SizeFactor * PixelsPerUnit * std::sqrt(1 - age);
    const float alpha = Opacity * std::min(1.f, (1 - progress) / (1 - fadeStart));
    constexpr ::Color white;
    constexpr float edgeWidth = 16, coreWidth = .5f;
    DrawWedges(wedges, width, edgeWidth, GetEdgeColor(EdgeColor, Color).WithAlpha(alpha));
    DrawWedges(wedges, width, 0, Color.WithAlpha(alpha));
    DrawWedges(wedges, width * coreWidth, 0, white.WithAlpha(alpha));
}
