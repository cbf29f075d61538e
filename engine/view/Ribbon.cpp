#include "engine/view/Ribbon.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/pictures/Bitmap.h"

COMPONENT(Line)
COMPONENT(Trail)

namespace {
// Returns a white texture region with fading upper and lower edges.
const AtlasRegion& GetSoftBand() {
    static AtlasRegion region;
    if (Renderer::IsInAtlas(region)) return region;
    constexpr int width = 4, height = 32;
    constexpr float center = (height - 1) / 2.f, edgeSharpness = 2.5f;
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            float edgeDistance = 1 - std::fabs(y - center) / center;
            bitmap.At(x, y) = std::clamp(edgeDistance * edgeSharpness, 0.f, 1.f);
        }
    region = Renderer::AddToAtlas(bitmap);
    return region;
}

Point ToPixels(Point local) { return {local.X * PixelsPerUnit, -local.Y * PixelsPerUnit}; }

// Returns the number of straight segments in a line. Lightning needs several segments, because its points are
// displaced.
int GetSegmentCount(const Line& line) {
    constexpr int circleSegments = 48, segmentsPerUnit = 3, minSegments = 4, maxSegments = 24;
    if (line.Radius > 0) return circleSegments;
    if (line.Jitter <= 0) return 1;
    return std::clamp(int((line.To - Point()).Length() * segmentsPerUnit), minSegments, maxSegments);
}

// Returns a pseudo-random number from -1 to 1. Does not affect the random numbers of the game.
float GetNoise(size_t index, long frame) {
    float value = std::sin(float(index) * 12.9898f + float(frame) * 78.233f) * 43758.5f;
    return (value - std::floor(value) - .5f) * 2;
}

// Adds random offsets to all points of lightning except the first and the last. The shape changes every few steps.
std::vector<Point> AddJitter(const std::vector<Point>& points, float maxOffset) {
    constexpr long stepsPerShape = 3, shapeCount = 1000;
    long shape = Time::StepCount() / stepsPerShape % shapeCount;
    std::vector<Point> result = points;
    for (size_t i = 1; i + 1 < points.size(); i++) {
        Vec along = points[i + 1] - points[i - 1];
        result[i] = points[i] + Direction(Vec{-along.Y, along.X}) * (GetNoise(i, shape) * maxOffset);
    }
    return result;
}
}  // namespace

void DrawRibbon(std::span<const Point> points, Range width, const Gradient& gradient) {
    if (points.size() < 2) return;
    // Returns the vector from the center line to the edge of the band.
    auto getEdgeOffset = [&](size_t i) {
        Vec along = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
        return Direction(Vec{-along.Y, along.X}) * (width.Interpolate(float(i) / (points.size() - 1)) / 2);
    };
    Vec startOffset = getEdgeOffset(0);
    for (size_t i = 1; i < points.size(); i++) {
        Vec endOffset = getEdgeOffset(i);
        Color startColor = Lerp(gradient.Top, gradient.Bottom, float(i - 1) / (points.size() - 1));
        Color endColor = Lerp(gradient.Top, gradient.Bottom, float(i) / (points.size() - 1));
        Renderer::Vertex quad[] = {{points[i - 1] + startOffset, {.5f, 0}, startColor},
                                   {points[i] + endOffset, {.5f, 0}, endColor},
                                   {points[i] - endOffset, {.5f, 1}, endColor},
                                   {points[i - 1] - startOffset, {.5f, 1}, startColor}};
        Renderer::DrawPolygon(GetSoftBand(), quad, gradient.Glow);
        startOffset = endOffset;
    }
}

std::vector<Point> Line::GetPoints() const {
    if (!Places.empty()) return Places;
    int segments = GetSegmentCount(*this);
    std::vector<Point> points;
    for (int i = 0; i <= segments; i++) {
        float fraction = float(i) / segments;
        Vec offset = Radius > 0 ? Direction::FromDegrees(360 * fraction) * Radius : (To - Point()) * fraction;
        points.push_back(Point() + offset);
    }
    return points;
}

void Line::OnEnable() { startTime = GetAnimationClock(Owner()).Now; }

void Line::Draw(const Rect&, bool) {
    float remaining = Life > 0 ? 1 - float(GetAnimationClock(Owner()).Now - startTime) / Life : 1;
    if (remaining <= 0) return;
    std::vector<Point> points = GetPoints();
    if (Jitter > 0) points = AddJitter(points, Jitter);
    for (Point& point : points) point = ToPixels(point);
    // The line gets thinner until it disappears, fastest at the end.
    float widthFactor = WidthFactor * std::sqrt(remaining) * PixelsPerUnit;
    Range width{Width.From * widthFactor, Width.To * widthFactor};
    if (Glow) {
        constexpr float glowWidth = 2.6f, glowOpacity = .6f;
        Gradient glow(Color.Bottom.WithAlpha(Color.Bottom.A * glowOpacity), true);
        DrawRibbon(points, {width.From * glowWidth, width.To * glowWidth}, glow);
    }
    DrawRibbon(points, width, Glow ? Gradient(Color.Top, true) : Color);
}

void Trail::LateUpdate() {
    constexpr float minSquaredDistance = .01f;  // minimum squared distance between two points
    double now = GetAnimationClock(Owner()).Now;
    Point position = Owner().WorldPosition();
    if (points.empty() || SquaredDistance(points.front().Position, position) > minSquaredDistance)
        points.push_front({now, position});
    while (!points.empty() && points.back().CreationTime + Time * SizeFactor < now) points.pop_back();
}

void Trail::Draw(const Rect&, bool) {
    std::vector<Point> localPoints{{}};
    for (auto& point : points) localPoints.push_back(ToPixels(Owner().ToLocal(point.Position)));
    float widthFactor = SizeFactor * PixelsPerUnit;
    DrawRibbon(localPoints, {Width.From * widthFactor, Width.To * widthFactor}, {Color.Top, Color.Bottom, Glow});
}
