// Draws a flash of lightning: a jagged line down to the ground, with a side branch to the left and one to the
// right. Its shape only depends on the time and place of the flash, so it does not flicker while the lightning
// breaks up into splinters.
#include "engine/view/Lightning.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"

COMPONENT(Lightning);

namespace {
// Random numbers for the corners of a line. The same seed always gives the same numbers, and the random numbers of the
// game are not affected.
class LineNoise {
public:
    explicit LineNoise(int seed) : seed(seed) {}
    // Both return a number from 0 to 1.
    float GetOffset(int corner) const { return GetNumber(corner); }
    float GetShift(int corner) const { return GetNumber(maxCornerCount + corner); }

private:
    static constexpr int maxCornerCount = 40;

    // A usual formula for noise: the decimal places of a large sine look random.
    float GetNumber(int index) const {
        const float value = std::sin(float(index) * 12.9898f + float(seed) * 78.233f) * 43758.5f;
        return value - std::floor(value);
    }
    int seed;
};

// Returns the corners of a jagged line. They are alternately on the left and on the right of the straight line.
std::vector<Point> CreateJaggedLine(Point start, Point end, int seed) {
    constexpr float segmentLength = 92;                  // pixels
    constexpr float minOffset = .12f, maxOffset = .42f;  // from the straight line, in segments
    constexpr float maxShift = .3f;                      // along the straight line, in segments
    const int segmentCount = std::max(2, int(Distance(start, end) / segmentLength));
    const LineNoise noise(seed);
    const Vec forwards = Direction(end - start), left{-forwards.Y, forwards.X};
    const bool startsOnLeft = seed % 2 == 0;
    std::vector<Point> corners{start};
    for (int i = 1; i < segmentCount; i++) {
        const bool isOnLeft = (i % 2 == 1) == startsOnLeft;
        const float offset = segmentLength * Lerp(minOffset, maxOffset, noise.GetOffset(i));
        const float shift = maxShift * (2 * noise.GetShift(i) - 1);
        const Point straightCorner = Lerp(start, end, (float(i) + shift) / float(segmentCount));
        corners.push_back(straightCorner + left * (isOnLeft ? offset : -offset));
    }
    corners.push_back(end);
    return corners;
}

struct JaggedLine {
    std::vector<Point> Corners;
    Range Width;  // in pixels, from the start to the end; 0 = a pointed end

    // Returns the width of a line around this one. `factor` is the ratio of their widths.
    Range GetWidthWithEdge(float factor) const { return {Width.From * factor, Width.To * factor}; }
};

// Returns the main line, which becomes wider towards the ground.
JaggedLine CreateMainLine(Point sky, Point ground, float width, int seed) {
    constexpr float widthInSky = .35f;  // fraction of the width at the ground
    return {.Corners = CreateJaggedLine(sky, ground, seed), .Width = {width * widthInSky, width}};
}

// Returns a branch of the main line, which ends in a point. `start` is a fraction of the way to the ground, and `angle`
// is in degrees.
JaggedLine CreateBranch(const JaggedLine& mainLine, float start, float angle, int seed) {
    constexpr float relativeWidth = .5f, relativeLength = .26f;  // fractions of the main line
    const std::vector<Point>& corners = mainLine.Corners;
    const Point startCorner = corners[size_t(start * float(corners.size() - 1))];
    const Vec wayToGround = corners.back() - corners.front();
    const Point end = startCorner + wayToGround.Rotated(angle) * relativeLength;
    return {.Corners = CreateJaggedLine(startCorner, end, seed), .Width = {mainLine.Width.To * relativeWidth, 0}};
}

// Returns the main line and its two branches, one on each side.
std::vector<JaggedLine> CreateLines(Point sky, Point ground, float width, int seed) {
    constexpr float upperStart = .45f, lowerStart = .7f, branchAngle = 38;
    const JaggedLine mainLine = CreateMainLine(sky, ground, width, seed);
    const int upperSide = seed % 2 ? 1 : -1;
    return {mainLine, CreateBranch(mainLine, upperStart, branchAngle * float(upperSide), seed + 1),
            CreateBranch(mainLine, lowerStart, branchAngle * float(-upperSide), seed + 2)};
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
    constexpr float strikeDuration = .06f, widthOfStrike = 1.3f;
    return age < strikeDuration ? widthOfStrike : 1;
}

// Returns how far a flash of lightning has broken up into splinters: 0 = not at all, 1 = it has disappeared.
float GetBreakProgress(float age, float life) {
    constexpr float breakStart = .45f;  // fraction of the life
    return std::max(0.f, (age / life - breakStart) / (1 - breakStart));
}

// Draws a splinter of each segment of a line. The splinters become shorter and thinner, and are transparent in the sky.
void DrawSplinters(const JaggedLine& line, float widthFactor, Color color, float breakProgress) {
    constexpr float shortening = .5f, thickening = 1.6f, transparentShare = .35f;
    const size_t segmentCount = line.Corners.size() - 1;
    for (size_t i = 0; i < segmentCount; i++) {
        const Point start = line.Corners[i], end = line.Corners[i + 1], middle = Lerp(start, end, .5f);
        const float share = 1 - shortening * breakProgress;
        const float position = (float(i) + .5f) / float(segmentCount);
        const float width = line.Width.Interpolate(position) * widthFactor * thickening * (1 - breakProgress);
        const Color splinterColor = color.WithAlpha(color.A * std::min(1.f, position / transparentShare));
        const RibbonPoint splinter[] = {{Lerp(middle, start, share), 0, splinterColor},
                                        {middle, width, splinterColor},
                                        {Lerp(middle, end, share), 0, splinterColor}};
        DrawRibbon(splinter, RibbonEdges::Sharp);
    }
}
}  // namespace

void Lightning::OnEnable() { startTime = GetAnimationTime(Owner()).Now; }

// Draws a wide glow, a colored edge, and a thin white line on top of each other. The last two break up into splinters.
void Lightning::Draw(const Rect&, bool) {
    const auto age = float(GetAnimationTime(Owner()).Now - startTime);
    if (age >= Life) return;
    const int seed = GetSeed(startTime, Owner().WorldPosition());
    const float side = seed % 2 ? -1.f : 1.f;  // from which the lightning comes
    const Point sky{side * From.X * PixelsPerUnit, -From.Y * PixelsPerUnit}, ground{0, 0};
    const float width = Width * SizeFactor * PixelsPerUnit * GetWidthFactor(age);
    const std::vector<JaggedLine> lines = CreateLines(sky, ground, width, seed);

    constexpr float glowWidth = 3.6f, edgeWidth = 2.3f;  // multiples of the white line's width
    constexpr float glowOpacity = .5f;
    const ::Color color = ApplyTone(Tone, Color).WithAlpha(Opacity), white = ::Color().WithAlpha(Opacity);
    const float breakProgress = GetBreakProgress(age, Life);
    const auto drawLines = [&lines, breakProgress](float widthFactor, ::Color layerColor) {
        for (const JaggedLine& line : lines)
            if (breakProgress > 0) DrawSplinters(line, widthFactor, layerColor, breakProgress);
            else DrawAppearingRibbon(line.Corners, line.GetWidthWithEdge(widthFactor), layerColor, RibbonEdges::Sharp);
    };
    for (const JaggedLine& line : lines)
        DrawAppearingRibbon(line.Corners, line.GetWidthWithEdge(glowWidth),
                            color.WithAlpha(glowOpacity * Opacity * (1 - breakProgress)), RibbonEdges::Glowing);
    drawLines(edgeWidth, color);
    drawLines(1, white);
}
