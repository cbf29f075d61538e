#include "engine/view/Ribbon.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/pictures/Bitmap.h"

COMPONENT(Line);
COMPONENT(Trail);

namespace {
// Returns a white texture region with fading upper and lower edges.
const AtlasRegion& GetSoftBand() {
    static AtlasRegion region;
    if (Renderer::IsStillInAtlas(region)) return region;
    constexpr int width = 4, height = 32;
    constexpr float centerY = (height - 1) / 2.f, edgeSharpness = 2.5f;
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; y++) {
        const float relativeEdgeDistance = 1 - std::fabs(y - centerY) / centerY;  // 0 at the edges, 1 in the middle
        const float alpha = std::clamp(relativeEdgeDistance * edgeSharpness, 0.f, 1.f);
        for (int x = 0; x < width; x++) bitmap.At(x, y) = alpha;
    }
    region = Renderer::AddToAtlas(bitmap);
    return region;
}

Point ToPixels(Point local) { return {local.X * PixelsPerUnit, -local.Y * PixelsPerUnit}; }

// Returns the points of a circle around the origin.
std::vector<Point> MakeCircle(float radius) {
    constexpr int segmentCount = 48;
    std::vector<Point> points;
    for (int i = 0; i <= segmentCount; i++) {
        const float fraction = float(i) / segmentCount;
        points.push_back(Point() + Direction::FromDegrees(360 * fraction) * radius);
    }
    return points;
}

// Returns points on a straight line from the origin to `end`.
std::vector<Point> MakeStraightLine(Point end, int segmentCount) {
    constexpr Point start;
    std::vector<Point> points;
    for (int i = 0; i <= segmentCount; i++) points.push_back(Lerp(start, end, float(i) / segmentCount));
    return points;
}

int GetLightningSegmentCount(float length) {
    constexpr int segmentsPerUnit = 3, minSegments = 4, maxSegments = 24;
    return std::clamp(int(length * segmentsPerUnit), minSegments, maxSegments);
}

// Returns a pseudo-random number from -1 to 1. Does not affect the random numbers of the game.
float GetNoise(size_t index, long seed) {
    float value = std::sin(float(index) * 12.9898f + float(seed) * 78.233f) * 43758.5f;
    return (value - std::floor(value) - .5f) * 2;
}

// Returns a unit vector that is perpendicular to `direction`.
Vec GetPerpendicular(Vec direction) { return Direction(Vec{-direction.Y, direction.X}); }

// Adds random offsets to all points of lightning except the first and the last. The shape changes every few steps.
std::vector<Point> AddJitter(const std::vector<Point>& points, float maxOffset) {
    constexpr long stepsBetweenChanges = 3, seedCount = 1000;
    const long noiseSeed = Time::SimulationStepCount() / stepsBetweenChanges % seedCount;
    std::vector<Point> displacedPoints = points;
    for (size_t i = 1; i + 1 < points.size(); i++) {
        Vec sideways = GetPerpendicular(points[i + 1] - points[i - 1]);
        displacedPoints[i] += sideways * (GetNoise(i, noiseSeed) * maxOffset);
    }
    return displacedPoints;
}

// Returns the vector from a point of a ribbon to one of the two edges. The other edge is in the opposite direction.
Vec GetOffsetToEdge(std::span<const Point> points, size_t index, float width) {
    const Point previous = points[index > 0 ? index - 1 : 0];
    const Point next = points[std::min(index + 1, points.size() - 1)];
    return GetPerpendicular(next - previous) * (width / 2);
}
}  // namespace

void DrawRibbon(std::span<const Point> points, Range startAndEndWidth, const Gradient& gradient) {
    if (points.size() < 2) return;
    constexpr Point upperTextureEdge{.5f, 0}, lowerTextureEdge{.5f, 1};
    const Color firstColor = gradient.Top, lastColor = gradient.Bottom;
    Vec startOffset = GetOffsetToEdge(points, 0, startAndEndWidth.From);
    Color startColor = firstColor;
    for (size_t i = 1; i < points.size(); i++) {
        const float fraction = float(i) / (points.size() - 1);
        const Vec endOffset = GetOffsetToEdge(points, i, startAndEndWidth.Interpolate(fraction));
        const Color endColor = Lerp(firstColor, lastColor, fraction);
        const Point start = points[i - 1], end = points[i];
        const Renderer::Vertex segment[] = {{start + startOffset, upperTextureEdge, startColor},
                                            {end + endOffset, upperTextureEdge, endColor},
                                            {end - endOffset, lowerTextureEdge, endColor},
                                            {start - startOffset, lowerTextureEdge, startColor}};
        Renderer::DrawPolygon(GetSoftBand(), segment, gradient.Glow);
        startOffset = endOffset;
        startColor = endColor;
    }
}

namespace {
// Draws a ribbon with a dark edge and a white core.
void DrawInLayers(std::span<const Point> points, Range width, const Gradient& gradient) {
    constexpr float colorWidth = .8f, coreWidth = .35f;
    constexpr Color darkening{.35f, .35f, .35f, 1}, white;
    const Color edge = gradient.Bottom * darkening;
    DrawRibbon(points, width, {edge.WithAlpha(gradient.Top.A), edge});
    DrawRibbon(points, {width.From * colorWidth, width.To * colorWidth}, gradient);
    DrawRibbon(points, {width.From * coreWidth, width.To * coreWidth},
               {white.WithAlpha(gradient.Top.A), white.WithAlpha(gradient.Bottom.A)});
}
}  // namespace

std::vector<Point> Line::GetPoints() const {
    const bool isCircle = Radius > 0;
    const bool isLightning = Jitter > 0;
    if (!Places.empty()) return Places;
    if (isCircle) return MakeCircle(Radius);
    // Lightning needs several segments, because its points are displaced.
    const int segmentCount = isLightning ? GetLightningSegmentCount(Distance(To, Point())) : 1;
    return MakeStraightLine(To, segmentCount);
}

void Line::OnEnable() { startTime = GetAnimationTime(Owner()).Now; }

// Returns the remaining fraction of the line's life, which is 0 or negative at the end.
float Line::GetRemainingLifetimeFraction() const {
    if (Life <= 0) return 1;
    float age = float(GetAnimationTime(Owner()).Now - startTime);
    return 1 - age / Life;
}

void Line::Draw(const Rect&, bool) {
    const float remainingLife = GetRemainingLifetimeFraction();
    if (remainingLife <= 0) return;
    std::vector<Point> points = GetPoints();
    if (Jitter > 0) points = AddJitter(points, Jitter);
    for (Point& point : points) point = ToPixels(point);
    const float thinning = std::sqrt(remainingLife);  // fastest at the end
    const float widthScale = WidthFactor * thinning * PixelsPerUnit;
    const Range widthInPixels{Width.From * widthScale, Width.To * widthScale};
    if (Glow) DrawWithGlow(points, widthInPixels);
    else DrawRibbon(points, widthInPixels, Color);
}

void Line::DrawWithGlow(const std::vector<Point>& points, Range startAndEndWidth) const {
    constexpr float glowWidth = 2.6f, glowOpacity = .6f;
    constexpr bool additiveBlending = true;
    ::Color glowColor = Color.Bottom.WithAlpha(Color.Bottom.A * glowOpacity);
    DrawRibbon(points, {startAndEndWidth.From * glowWidth, startAndEndWidth.To * glowWidth},
               {glowColor, additiveBlending});
    DrawRibbon(points, startAndEndWidth, {Color.Top, additiveBlending});
}

void Trail::LateUpdate() {
    constexpr float minSquaredDistance = .01f;  // minimum squared distance between two points
    double now = GetAnimationTime(Owner()).Now;
    Point position = Owner().WorldPosition();
    if (points.empty() || SquaredDistance(points.front().Position, position) > minSquaredDistance)
        points.push_front({now, position});
    while (!points.empty() && points.back().CreationTime + Time * SizeFactor < now) points.pop_back();
}

void Trail::Draw(const Rect&, bool) {
    std::vector<Point> localPoints{{}};
    for (auto& point : points) localPoints.push_back(ToPixels(Owner().ToLocal(point.Position)));
    float widthFactor = SizeFactor * PixelsPerUnit;
    DrawInLayers(localPoints, {Width.From * widthFactor, Width.To * widthFactor}, {Color.Top, Color.Bottom, Glow});
}
