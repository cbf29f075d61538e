#include "engine/view/Ribbon.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/pictures/Bitmap.h"
#include "engine/world/World.h"

COMPONENT(Line);
COMPONENT(Trail);
COMPONENT(Wake);

namespace {
// Returns a white texture region with fading upper and lower edges.
const AtlasRegion& GetSoftBand() {
    static AtlasRegion region;
    if (Renderer::IsStillInAtlas(region)) return region;
    constexpr int width = 4, height = 32;
    constexpr float centerY = (height - 1) / 2.f, edgeSharpness = 6;
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; y++) {
        const float relativeEdgeDistance = 1 - std::fabs(y - centerY) / centerY;  // 0 at the edges, 1 in the middle
        const float alpha = std::clamp(relativeEdgeDistance * edgeSharpness, 0.f, 1.f);
        for (int x = 0; x < width; x++) bitmap.At(x, y) = alpha;
    }
    region = Renderer::AddToAtlas(bitmap);
    return region;
}

// Returns a white texture region with a sharp upper edge. It fades towards the lower edge.
const AtlasRegion& GetBladeBand() {
    static AtlasRegion region;
    if (Renderer::IsStillInAtlas(region)) return region;
    constexpr int width = 4, height = 48;
    constexpr float edgeHeight = .04f, fadeStart = .55f;  // fractions of the height
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; y++) {
        const float depth = float(y) / (height - 1);
        const float fading = std::clamp((depth - fadeStart) / (1 - fadeStart), 0.f, 1.f);
        const float alpha = std::min(depth / edgeHeight, 1.f) * (1 - fading);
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
    constexpr float segmentsPerUnit = 1.8f;  // few, so that wide lightning has long edges and sharp corners
    constexpr int minSegments = 4, maxSegments = 24;
    return std::clamp(int(length * segmentsPerUnit), minSegments, maxSegments);
}

// Returns a pseudo-random number from -1 to 1. Does not affect the random numbers of the game.
float GetNoise(size_t index, long seed) {
    float value = std::sin(float(index) * 12.9898f + float(seed) * 78.233f) * 43758.5f;
    return (value - std::floor(value) - .5f) * 2;
}

// Returns a unit vector that is perpendicular to `direction`.
Vec GetPerpendicular(Vec direction) { return Direction(Vec{-direction.Y, direction.X}); }

// Adds random offsets to all points of lightning except the first and the last. The shape changes every few steps, and
// depends on the time at which the lightning has appeared.
std::vector<Point> AddJitter(const std::vector<Point>& points, float maxOffset, double startTime) {
    constexpr long stepsBetweenChanges = 3, seedCount = 1000;
    const long startStep = std::lround(startTime / Time::Step);
    const long noiseSeed = (Time::SimulationStepCount() / stepsBetweenChanges + startStep) % seedCount;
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
// Draws the round end of a ribbon, beyond `end`.
void DrawRoundEnd(Point end, Point previous, float width, const Gradient& gradient) {
    constexpr int segmentCount = 4;
    constexpr float maxLength = 24;  // pixels; the object in front of the trail hides the end
    const Vec forwards = Direction(end - previous) * std::min(width / 2, maxLength);
    const auto getWidth = [width](float position) { return width * std::sqrt(1 - position * position); };
    for (int i = 0; i < segmentCount; i++) {
        const float from = float(i) / segmentCount, to = float(i + 1) / segmentCount;
        const Point segment[] = {end + forwards * from, end + forwards * to};
        DrawRibbon(segment, {getWidth(from), getWidth(to)}, {gradient.Top, gradient.Top});
    }
}

// Draws one layer of a trail. `relativeWidth` is a fraction of the trail's width.
void DrawTrailLayer(std::span<const Point> points, Range width, float relativeWidth, Gradient gradient, Range opacity) {
    gradient.Top.A *= opacity.From;
    gradient.Bottom.A *= opacity.To;
    const Range layerWidth{width.From * relativeWidth, width.To * relativeWidth};
    DrawRibbon(points, layerWidth, gradient);
    DrawRoundEnd(points[0], points[1], layerWidth.From, gradient);
}

// Draws a trail in the shape of a drop, which is round at the first point. It has a transparent border, and a white
// core that fades towards the last point. `coreWidth` is a fraction of the trail's width.
void DrawTrail(std::span<const Point> points, Range width, float coreWidth, const Gradient& gradient) {
    constexpr float bodyWidth = .66f;  // fraction of the trail's width
    constexpr Color white;
    if (points.size() < 2) return;
    DrawTrailLayer(points, width, 1, gradient, {.4f, .3f});
    DrawTrailLayer(points, width, bodyWidth, gradient, {.85f, .6f});
    if (coreWidth > 0)
        DrawTrailLayer(points, width, coreWidth, {white.WithAlpha(gradient.Top.A), white.WithAlpha(gradient.Bottom.A)},
                       {1, 0});
}

// Returns the thickness of an arc as a fraction of its maximum. `fraction` is 0 at the start and 1 at the end.
float GetRelativeThickness(const Arc& arc, float fraction) {
    constexpr float pi = 3.14159265f;
    const bool isRing = arc.Sweep >= 360;
    if (isRing) return 1;
    return arc.Shape == Arc::Ends::StartBlunt ? 1 - fraction : std::sin(pi * fraction);
}

// Draws one layer of an arc. `share` is the part of the arc's thickness that the layer covers, from 0 at the outer edge
// to 1 at the inner edge.
void DrawArcLayer(Point center, const Arc& arc, Range share, Color color) {
    constexpr float degreesPerSegment = 9;
    const int segmentCount = std::max(4, int(std::abs(arc.Sweep) / degreesPerSegment));
    Renderer::Vertex previousOuter, previousInner;
    for (int i = 0; i <= segmentCount; i++) {
        const float fraction = float(i) / float(segmentCount);
        const Direction direction = Direction::FromDegrees(-(arc.StartAngle + arc.Sweep * fraction));
        const float thickness = arc.Thickness * GetRelativeThickness(arc, fraction);
        const Renderer::Vertex outer{center + direction * (arc.Radius - thickness * share.From), {.5f, 0}, color};
        const Renderer::Vertex inner{center + direction * (arc.Radius - thickness * share.To), {.5f, 1}, color};
        if (i > 0) {
            const Renderer::Vertex segment[] = {previousOuter, outer, inner, previousInner};
            Renderer::DrawPolygon(GetBladeBand(), segment);
        }
        previousOuter = outer;
        previousInner = inner;
    }
}
}  // namespace

void DrawArc(Point center, const Arc& arc, Color color) {
    constexpr Color white;
    const Range wholeThickness{0, 1}, core{.1f, .3f};
    constexpr float opacity = .85f;
    DrawArcLayer(center, arc, wholeThickness, color.WithAlpha(color.A * opacity));
    DrawArcLayer(center, arc, core, white.WithAlpha(color.A));
}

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
    if (Jitter > 0) points = AddJitter(points, Jitter, startTime);
    for (Point& point : points) point = ToPixels(point);
    constexpr float thinningExponent = .3f;  // lines keep most of their width until shortly before the end
    const float thinning = std::pow(remainingLife, thinningExponent);
    const float widthScale = WidthFactor * thinning * PixelsPerUnit;
    const Range widthInPixels{Width.From * widthScale, Width.To * widthScale};
    if (Glow) DrawWithGlow(points, widthInPixels);
    else DrawRibbon(points, widthInPixels, Color);
    if (Tip) DrawTip(points, widthInPixels.To);
}

void Line::DrawTip(std::span<const Point> points, float width) const {
    constexpr float relativeLength = .7f;  // fraction of the line's width
    const Point end = points.back();
    const Point tip[] = {end, end + Direction(end - points[points.size() - 2]) * (width * relativeLength)};
    DrawRibbon(tip, {width, 0}, Color.Bottom);
}

void Line::DrawWithGlow(const std::vector<Point>& points, Range startAndEndWidth) const {
    constexpr float glowWidth = 2.6f, glowOpacity = .6f;
    constexpr bool additiveBlending = true;
    ::Color glowColor = Color.Bottom.WithAlpha(Color.Bottom.A * glowOpacity);
    DrawRibbon(points, {startAndEndWidth.From * glowWidth, startAndEndWidth.To * glowWidth},
               {glowColor, additiveBlending});
    DrawRibbon(points, startAndEndWidth, {Color.Top, additiveBlending});
}

namespace {
// The trail of an object that has disappeared.
struct RemainingTrail {
    std::vector<Point> Points;  // in pixels, in world coordinates
    Range Width;                // in pixels
    float CoreWidth;            // fraction of `Width`
    Gradient Colors;
    double EndTime;
    float Duration;
    Ref<Object> Scene;
};
std::vector<RemainingTrail> remainingTrails;

void RemoveExpiredTrails() {
    const double now = Time::Now();
    std::erase_if(remainingTrails, [now](const RemainingTrail& trail) { return !trail.Scene || now >= trail.EndTime; });
}

// Draws a ring at the end of a trail. It grows while `remainingShare` falls from 1 to 0.
void DrawImpact(Point center, float trailWidth, float remainingShare, Color color) {
    constexpr float startRadius = .4f, growth = .5f, maxThickness = .3f;  // multiples of the trail's width
    constexpr float fadeStart = .5f;  // remaining share at which the ring starts to fade
    const float elapsedShare = 1 - remainingShare;
    const float radius = trailWidth * (startRadius + growth * std::sqrt(elapsedShare));
    const float thickness = trailWidth * maxThickness * remainingShare;
    const float alpha = std::min(1.f, remainingShare / fadeStart);
    DrawArc(center, {.Radius = radius, .Thickness = thickness}, color.WithAlpha(color.A * alpha));
}
}  // namespace

void DrawRemainingTrails() {
    RemoveExpiredTrails();
    const double now = Time::Now();
    for (const RemainingTrail& trail : remainingTrails) {
        const float thinning = float(trail.EndTime - now) / trail.Duration;
        DrawTrail(trail.Points, {trail.Width.From * thinning, trail.Width.To * thinning}, trail.CoreWidth,
                  trail.Colors);
        DrawImpact(trail.Points.front(), trail.Width.From, thinning, trail.Colors.Top);
    }
}

void Trail::OnDisable() {
    const bool isInWorld = GetComponent<Box>() == nullptr;
    if (isInWorld && Remains > 0 && points.size() > 1) {
        RemainingTrail trail{
            .CoreWidth = Core, .Colors = Color, .EndTime = ::Time::Now() + Remains, .Duration = Remains};
        for (const TrailPoint& point : points) trail.Points.push_back(ToPixels(point.Position));
        const float scale = SizeFactor * PixelsPerUnit * Owner().WorldScale().X;
        trail.Width = {Width.From * scale, Width.To * scale};
        trail.Scene = World::GetScene();
        RemoveExpiredTrails();  // limits their number while nothing is drawn
        remainingTrails.push_back(std::move(trail));
    }
    Clear();
}

void Trail::LateUpdate() {
    constexpr float minSquaredDistance = .09f;  // minimum squared distance between two points
    const double now = GetAnimationTime(Owner()).Now;
    const Point position = Owner().WorldPosition();
    if (points.empty() || SquaredDistance(points.front().Position, position) > minSquaredDistance)
        points.push_front({now, position});
    RemoveOldPoints(now);
}

// Shortens the trail to its duration. The last point moves continuously towards the point before it.
void Trail::RemoveOldPoints(double now) {
    const double oldestTime = now - Time * SizeFactor;
    while (points.size() > 1 && points[points.size() - 2].CreationTime <= oldestTime) points.pop_back();
    if (points.size() < 2 || points.back().CreationTime >= oldestTime) return;
    TrailPoint &last = points.back(), &previous = points[points.size() - 2];
    const double fraction = (oldestTime - last.CreationTime) / (previous.CreationTime - last.CreationTime);
    last = {oldestTime, Lerp(last.Position, previous.Position, float(fraction))};
}

void Trail::Draw(const Rect&, bool) {
    std::vector<Point> localPoints{{}};
    for (auto& point : points) localPoints.push_back(ToPixels(Owner().ToLocal(point.Position)));
    float widthFactor = SizeFactor * PixelsPerUnit;
    DrawTrail(localPoints, {Width.From * widthFactor, Width.To * widthFactor}, Core, Color);
}

void Wake::Draw(const Rect&, bool) {
    // The parent's origin, in the coordinates of this object.
    const Object& blade = *Owner().Parent();
    const Point center = ToPixels(Owner().ToLocal(blade.Parent()->ToWorld({})));
    const float radius = center.ToVec().Length(), thickness = Width * SizeFactor * PixelsPerUnit;
    const float bladeAngle = -(Point() - center).AngleDegrees();
    DrawArc(center,
            {.Radius = radius + thickness / 2,
             .Thickness = thickness,
             .StartAngle = bladeAngle,
             .Sweep = Length,
             .Shape = Arc::Ends::StartBlunt},
            Color.WithAlpha(Color.A * Opacity));
}
