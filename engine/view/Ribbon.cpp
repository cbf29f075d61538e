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
    constexpr int width = 4, height = 64;
    constexpr float centerY = (height - 1) / 2.f, edgeSharpness = 9;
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

struct RibbonPoint {
    Point Position;
    float Width;
    Color Tint;
};

// Returns the vector from a point of a ribbon to one of the two edges. The other edge is in the opposite direction.
Vec GetOffsetToEdge(std::span<const RibbonPoint> points, size_t index) {
    const Point previous = points[index > 0 ? index - 1 : 0].Position;
    const Point next = points[std::min(index + 1, points.size() - 1)].Position;
    return GetPerpendicular(next - previous) * (points[index].Width / 2);
}

void DrawRibbon(std::span<const RibbonPoint> points, bool additiveBlending = false) {
    if (points.size() < 2) return;
    constexpr Point upperTextureEdge{.5f, 0}, lowerTextureEdge{.5f, 1};
    Vec startOffset = GetOffsetToEdge(points, 0);
    for (size_t i = 1; i < points.size(); i++) {
        const Vec endOffset = GetOffsetToEdge(points, i);
        const RibbonPoint &start = points[i - 1], &end = points[i];
        const Renderer::Vertex segment[] = {{start.Position + startOffset, upperTextureEdge, start.Tint},
                                            {end.Position + endOffset, upperTextureEdge, end.Tint},
                                            {end.Position - endOffset, lowerTextureEdge, end.Tint},
                                            {start.Position - startOffset, lowerTextureEdge, start.Tint}};
        Renderer::DrawPolygon(GetSoftBand(), segment, additiveBlending);
        startOffset = endOffset;
    }
}
}  // namespace

Color GetEdgeColor(Color edgeColor, Color color) {
    constexpr float intensity = .6f, brightness = .92f;
    // The square of each channel makes a color darker and more intense.
    const Color deeperTone = Lerp(color, color * color.WithAlpha(1), intensity);
    return edgeColor.A > 0 ? edgeColor.WithAlpha(edgeColor.A * color.A)
                           : deeperTone * Color{brightness, brightness, brightness, 1};
}

void DrawRibbon(std::span<const Point> points, Range startAndEndWidth, const Gradient& gradient) {
    std::vector<RibbonPoint> ribbon;
    for (size_t i = 0; i < points.size(); i++) {
        const float fraction = float(i) / std::max(1.f, float(points.size()) - 1);
        ribbon.push_back(
            {points[i], startAndEndWidth.Interpolate(fraction), Lerp(gradient.Top, gradient.Bottom, fraction)});
    }
    DrawRibbon(ribbon, gradient.Glow);
}

namespace {
// Draws the round end of a trail, beyond its first point.
void DrawRoundEnd(Point end, Vec forwards, float width, Color color) {
    constexpr int segmentCount = 4;
    const Vec radius = forwards * (width / 2);
    const auto getWidth = [width](float position) { return width * std::sqrt(1 - position * position); };
    for (int i = 0; i < segmentCount; i++) {
        const float from = float(i) / segmentCount, to = float(i + 1) / segmentCount;
        const Point segment[] = {end + radius * from, end + radius * to};
        DrawRibbon(segment, {getWidth(from), getWidth(to)}, color);
    }
}

// Draws one layer of a trail, which narrows faster near the object than at its end. `relativeWidth` is a fraction of
// the trail's width, and `extraWidth` is in pixels.
void DrawTrailLayer(std::span<const Point> points, Range width, float relativeWidth, float extraWidth,
                    const Gradient& gradient) {
    constexpr float curvature = 1.4f;
    std::vector<RibbonPoint> ribbon;
    for (size_t i = 0; i < points.size(); i++) {
        const float fraction = float(i) / float(points.size() - 1);
        const float trailWidth = Lerp(width.To, width.From, std::pow(1 - fraction, curvature));
        ribbon.push_back(
            {points[i], trailWidth * relativeWidth + extraWidth, Lerp(gradient.Top, gradient.Bottom, fraction)});
    }
    DrawRibbon(ribbon);
    DrawRoundEnd(points[0], Direction(points[0] - points[1]), ribbon.front().Width, gradient.Top);
}

// Draws a trail that is round at the first point. Its white core fades towards the last point.
void DrawTrail(std::span<const Point> points, const TrailStyle& style) {
    constexpr float edgeWidth = 12, hotWidth = .62f, whiteShare = .5f;
    constexpr Color white;
    if (points.size() < 2) return;
    const Color first = style.Colors.Top, last = style.Colors.Bottom;
    const Color edge = GetEdgeColor(style.EdgeColor, first), hot = Lerp(first, white, whiteShare);
    const auto fade = [](Color color, float startAlpha, float endAlpha) {
        return Gradient(color.WithAlpha(color.A * startAlpha), color.WithAlpha(color.A * endAlpha));
    };
    DrawTrailLayer(points, style.Width, 1, edgeWidth, fade(edge, .8f, .2f));
    DrawTrailLayer(points, style.Width, 1, 0, {first.WithAlpha(first.A * .95f), last.WithAlpha(last.A * .6f)});
    DrawTrailLayer(points, style.Width, hotWidth, 0, fade(hot, .9f, 0));
    if (style.CoreWidth > 0) DrawTrailLayer(points, style.Width, style.CoreWidth, 0, fade(white, first.A, 0));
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
    constexpr float opacity = .85f;
    constexpr float maxEdgeWidth = 14, maxRelativeEdgeWidth = .24f, wideEdge = 1.7f;
    const bool hasOwnEdgeColor = arc.EdgeColor.A > 0;
    const float edgeWidth = std::min(maxEdgeWidth / std::max(1.f, arc.Thickness), maxRelativeEdgeWidth);
    const Range wholeThickness{0, 1}, core{edgeWidth * .6f, edgeWidth * .6f + .2f};
    const Range edge{-edgeWidth * .3f, edgeWidth * (hasOwnEdgeColor ? wideEdge : 1)};
    DrawArcLayer(center, arc, wholeThickness, color.WithAlpha(color.A * opacity));
    DrawArcLayer(center, arc, edge, GetEdgeColor(arc.EdgeColor, color));
    DrawArcLayer(center, arc, core, white.WithAlpha(color.A));
    constexpr float minThicknessWithStreaks = 60, streakOpacity = .55f;
    const bool isThickBlade = arc.Sweep < 360 && arc.Thickness > minThicknessWithStreaks;
    if (!isThickBlade) return;
    for (const Range streak : {Range{.46f, .54f}, Range{.66f, .72f}})
        DrawArcLayer(center, arc, streak, white.WithAlpha(color.A * streakOpacity));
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
    const Gradient colors = GetColors();
    if (Glow) DrawWithGlow(points, widthInPixels, colors);
    else DrawRibbon(points, widthInPixels, colors);
    if (Tip) DrawTip(points, widthInPixels.To, colors.Bottom);
}

Gradient Line::GetColors() const {
    constexpr float ownShare = .15f;  // share of the line's own color, so that several lines remain distinguishable
    const auto adjust = [this](::Color color) {
        const bool isWhite = color.R * color.G * color.B >= 1;
        const ::Color tinted = Lerp(EdgeColor.WithAlpha(color.A), color, ownShare);
        const ::Color visible = EdgeColor.A > 0 && !isWhite ? tinted : color;
        return visible.WithAlpha(visible.A * Opacity);
    };
    return {adjust(Color.Top), adjust(Color.Bottom)};
}

void Line::DrawTip(std::span<const Point> points, float width, ::Color color) const {
    constexpr float relativeLength = .7f;  // fraction of the line's width
    const Point end = points.back();
    const Point tip[] = {end, end + Direction(end - points[points.size() - 2]) * (width * relativeLength)};
    DrawRibbon(tip, {width, 0}, color);
}

void Line::DrawWithGlow(const std::vector<Point>& points, Range startAndEndWidth, const Gradient& colors) const {
    constexpr float glowWidth = 2.6f, glowOpacity = .6f;
    constexpr bool additiveBlending = true;
    ::Color glowColor = colors.Bottom.WithAlpha(colors.Bottom.A * glowOpacity);
    DrawRibbon(points, {startAndEndWidth.From * glowWidth, startAndEndWidth.To * glowWidth},
               {glowColor, additiveBlending});
    DrawRibbon(points, startAndEndWidth, {colors.Top, additiveBlending});
}

namespace {
// The trail of an object that has disappeared.
struct RemainingTrail {
    std::vector<Point> Points;  // in pixels, in world coordinates
    TrailStyle Style;
    double EndTime;
    float Duration;
    Ref<Object> Scene;
};
std::vector<RemainingTrail> remainingTrails;

void RemoveExpiredTrails() {
    const double now = Time::Now();
    std::erase_if(remainingTrails, [now](const RemainingTrail& trail) { return !trail.Scene || now >= trail.EndTime; });
}

// Draws a star where a shot has hit. It grows and fades while `remainingShare` falls from 1 to 0.
void DrawImpact(Point center, const TrailStyle& style, float remainingShare) {
    constexpr int rayCount = 7;
    constexpr float minRadius = .5f, growth = .7f, rayWidth = .3f;  // multiples of the trail's width
    constexpr float maxTrailWidth = 130, edgeWidth = 12;            // pixels
    constexpr float degreesPerPixel = 7;                            // gives each star another rotation
    constexpr Color white;
    const float trailWidth = std::min(style.Width.From, maxTrailWidth);
    const float radius = trailWidth * (minRadius + growth * std::sqrt(1 - remainingShare));
    const float width = trailWidth * rayWidth;
    const auto drawRays = [&](float relativeSize, float extraWidth, Color color) {
        for (int i = 0; i < rayCount; i++) {
            const float length = radius * relativeSize * (i % 2 ? .7f : 1) + extraWidth;
            const float angle = center.X * degreesPerPixel + 360 * float(i) / rayCount;
            const Point ray[] = {center, center + Direction::FromDegrees(angle) * length};
            DrawRibbon(ray, {width * relativeSize + extraWidth, 0}, color);
        }
    };
    drawRays(1, edgeWidth, GetEdgeColor(style.EdgeColor, style.Colors.Top));
    drawRays(1, 0, style.Colors.Top);
    drawRays(.7f, 0, white.WithAlpha(style.Colors.Top.A));
}
}  // namespace

void DrawRemainingTrails() {
    RemoveExpiredTrails();
    const double now = Time::Now();
    for (const RemainingTrail& trail : remainingTrails) {
        constexpr float fadeStart = .6f;  // remaining share of the time at which the trail starts to fade
        const float remainingShare = float(trail.EndTime - now) / trail.Duration;
        const float thinning = std::sqrt(remainingShare), alpha = std::min(1.f, remainingShare / fadeStart);
        TrailStyle style = trail.Style;
        style.Colors.Top.A *= alpha;
        style.Colors.Bottom.A *= alpha;
        DrawImpact(trail.Points.front(), style, remainingShare);
        style.Width = {style.Width.From * thinning, style.Width.To * thinning};
        DrawTrail(trail.Points, style);
    }
}

TrailStyle Trail::GetStyle(float scale) const {
    const float widthFactor = scale * SizeFactor * PixelsPerUnit;
    const auto fade = [this](::Color color) { return color.WithAlpha(color.A * Opacity); };
    return {.Width = {Width.From * widthFactor, Width.To * widthFactor},
            .CoreWidth = Core,
            .Colors = {fade(Color.Top), fade(Color.Bottom)},
            .EdgeColor = EdgeColor};
}

void Trail::OnDisable() {
    const bool isInWorld = GetComponent<Box>() == nullptr;
    if (isInWorld && Remains > 0 && points.size() > 1) {
        RemainingTrail trail{
            .Style = GetStyle(Owner().WorldScale().X), .EndTime = ::Time::Now() + Remains, .Duration = Remains};
        for (const TrailPoint& point : points) trail.Points.push_back(ToPixels(point.Position));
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
    constexpr float minDistance = 1;  // pixels; the direction between closer points is undefined
    std::vector<Point> localPoints{{}};
    for (auto& point : points) {
        const Point position = ToPixels(Owner().ToLocal(point.Position));
        if (Distance(position, localPoints.back()) >= minDistance) localPoints.push_back(position);
    }
    DrawTrail(localPoints, GetStyle(/*scale=*/1));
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
             .Shape = Arc::Ends::StartBlunt,
             .EdgeColor = EdgeColor},
            Color.WithAlpha(Color.A * Opacity));
}
