#include "engine/view/Slash.h"

#include <cmath>

#include "engine/view/Ribbon.h"

namespace {
// One of the tapered streaks of a slash. Across the slash, 0 is the outer edge and 1 the inner edge. Along the slash, 0
// is the tail and 1 the tip.
struct Streak {
    float Outer, Inner;  // across the slash
    float Start, End;    // along the slash
    float Spread;        // distance across the slash by which the thin start is farther inside
    float EndStart;      // when the streak begins to become shorter, as a fraction of Slash::EndDuration
    float Shade;         // 0 = light, 1 = strong, 2 = deep
};

// The streaks from the inner to the outer edge. Each one covers the edge of the previous one.
constexpr Streak streaks[] = {
    {.66f, 1, .36f, .88f, .2f, 0, 1.8f},    {.5f, .84f, .15f, .9f, .3f, .2f, 1.2f},
    {.56f, .68f, .3f, .8f, .16f, .1f, .1f}, {.34f, .62f, .27f, .95f, .1f, .05f, .6f},
    {.2f, .48f, .03f, .97f, .12f, .3f, 0},  {-.06f, .34f, 0, 1, 0, .45f, 1},
};
constexpr Streak whiteEdge{.01f, .27f, .03f, .985f, 0, .4f, 0};

// Returns a value that quickly rises from 0 to almost 1 within half a second.
float GetMovement(float age) { return 1 - std::exp(-6 * age); }

// Returns the slash at its current age: it becomes longer in its first moment, and then moves on a little.
Slash GetMovedSlash(Slash slash) {
    constexpr float growthDuration = .06f;  // seconds
    constexpr float lengthAtStart = .5f, thicknessAtStart = .6f, expansion = .04f;
    const float growth = std::sqrt(std::clamp(slash.Age / growthDuration, 0.f, 1.f));
    slash.Radius *= 1 + expansion * GetMovement(slash.Age);
    slash.Sweep *= Lerp(lengthAtStart, 1.f, growth);
    slash.Thickness *= Lerp(thicknessAtStart, 1.f, growth);
    return slash;
}

// Returns the thickness of the slash at a position along it, as a fraction of its maximum.
float GetRelativeThickness(float along) {
    constexpr float pi = 3.14159265f, tailLength = 1.25f, fullness = .7f;
    return std::pow(std::max(0.f, std::sin(pi * std::pow(along, tailLength))), fullness);
}

// Returns the width of a streak as a fraction of its maximum. `position` is 0 at its start and 1 at its end.
float GetRelativeWidth(float position) {
    constexpr float longEnd = .5f, shortEnd = .14f;
    return std::sqrt(std::min({1.f, position / longEnd, (1 - position) / shortEnd}));
}

// Lines that are thinner than two pixels become transparent instead, because they would look dotted.
RibbonPoint MakeRibbonPoint(Point position, float width, Color color) {
    constexpr float minWidth = 2;
    return {position, std::max(width, minWidth), color.WithAlpha(color.A * std::min(1.f, width / minWidth))};
}

// Returns the lost share of a streak's length.
float GetShortening(const Slash& slash, const Streak& streak) {
    const float elapsedShare = 1 - (slash.Life - slash.Age) / slash.EndDuration;
    const float progress = std::clamp((elapsedShare - streak.EndStart) / (1 - streak.EndStart), 0.f, 1.f);
    return progress * std::sqrt(progress);
}

// Draws a streak, which becomes shorter from its tail to its tip. It disappears before it looks like a scratch.
void DrawStreak(const Slash& slash, float startAngle, const Streak& streak, Color color) {
    constexpr int segmentCount = 28;
    constexpr float minWidth = 13;                         // pixels at the widest point
    constexpr float tailRadius = .96f, tipRadius = 1.02f;  // fractions of the slash's radius
    const float start = Lerp(streak.Start, streak.End, GetShortening(slash, streak));
    std::vector<RibbonPoint> points;
    for (int i = 0; i <= segmentCount; i++) {
        const float position = float(i) / segmentCount, along = Lerp(start, streak.End, position);
        const float thickness = slash.Thickness * GetRelativeThickness(along);
        const float spread = slash.Thickness * streak.Spread * (1 - position) * (1 - position);
        const float depth = thickness * (streak.Outer + streak.Inner) / 2 + spread;
        const float radius = slash.Radius * Lerp(tailRadius, tipRadius, along) - depth;
        const float width = thickness * (streak.Inner - streak.Outer) * GetRelativeWidth(position);
        const Direction direction = Direction::FromDegrees(-(startAngle + slash.Sweep * along));
        points.push_back(MakeRibbonPoint(Point() + direction * radius, width, color));
    }
    const float maxWidth = std::ranges::max(points, {}, &RibbonPoint::Width).Width;
    if (maxWidth >= minWidth) DrawRibbon(points, RibbonEdges::Sharp);
}

Color GetShade(const Slash& slash, float shade) {
    return shade < 1 ? Lerp(slash.Light, slash.Strong, shade) : Lerp(slash.Strong, slash.Deep, shade - 1);
}
}  // namespace

void DrawSlash(const Slash& slash) {
    constexpr float turn = 8;  // degrees by which the slash moves on
    constexpr Color white;
    const float startAngle = -slash.Sweep / 2 + turn * GetMovement(slash.Age);
    const Slash movedSlash = GetMovedSlash(slash);
    for (const Streak& streak : streaks) DrawStreak(movedSlash, startAngle, streak, GetShade(slash, streak.Shade));
    DrawStreak(movedSlash, startAngle, whiteEdge, white.WithAlpha(slash.Light.A));
}
