#include "engine/view/Ribbon.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/pictures/Bitmap.h"
#include "engine/view/Clearing.h"
#include "engine/world/World.h"

COMPONENT(Line);
COMPONENT(Trail);
COMPONENT(Wake);

namespace {
// Returns the opacity at a relative position in a band: 0 = upper edge, 1 = lower edge.
using BandProfile = float (*)(float position);

// Returns a white texture region that contains a band with this profile.
const AtlasRegion& GetBand(AtlasRegion& region, BandProfile profile) {
    if (Renderer::IsStillInAtlas(region)) return region;
    constexpr int width = 4, height = 64;
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; y++) {
        const float alpha = std::clamp(profile(float(y) / (height - 1)), 0.f, 1.f);
        for (int x = 0; x < width; x++) bitmap.At(x, y) = alpha;
    }
    region = Renderer::AddToAtlas(bitmap);
    return region;
}

// Returns a band with slightly soft edges.
const AtlasRegion& GetSoftBand() {
    static AtlasRegion region;
    return GetBand(region, [](float position) {
        constexpr float edgeSharpness = 9;
        return (1 - std::fabs(2 * position - 1)) * edgeSharpness;
    });
}

// Returns a band that is bright in the middle and has a wide glow.
const AtlasRegion& GetGlowBand() {
    static AtlasRegion region;
    return GetBand(region, [](float position) {
        constexpr float glowOpacity = .55f;
        const float brightness = SmoothStep(1 - std::fabs(2 * position - 1));
        return Lerp(std::pow(brightness, 4.f), brightness, glowOpacity);
    });
}

// Returns a band with a bright line near its upper edge. Below the line, the band is half transparent and fades.
const AtlasRegion& GetBladeBand() {
    static AtlasRegion region;
    return GetBand(region, [](float position) {
        constexpr float lineStart = .16f, lineEnd = .24f, bodyStart = .42f, bodyOpacity = .78f;
        if (position < lineStart) return SmoothStep(position / lineStart);
        if (position < lineEnd) return 1.f;
        const float bodyShare = std::clamp((position - lineEnd) / (bodyStart - lineEnd), 0.f, 1.f);
        return Lerp(1.f, bodyOpacity, SmoothStep(bodyShare)) * (1 - SmoothStep((position - lineEnd) / (1 - lineEnd)));
    });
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
Vec GetOffsetToEdge(std::span<const RibbonPoint> points, size_t index) {
    const Point previous = points[index > 0 ? index - 1 : 0].Position;
    const Point next = points[std::min(index + 1, points.size() - 1)].Position;
    return GetPerpendicular(next - previous) * (points[index].Width / 2);
}

void DrawRibbon(std::span<const RibbonPoint> points, const AtlasRegion& band, bool additiveBlending = false) {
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
        Renderer::DrawPolygon(band, segment, additiveBlending);
        startOffset = endOffset;
    }
}
}  // namespace

Color ApplyTone(Color tone, Color color) {
    if (tone.A <= 0) return color;
    constexpr Color white;
    const float whiteness = std::min({color.R, color.G, color.B});
    return Lerp(tone, white, whiteness).WithAlpha(color.A);
}

namespace {
std::vector<RibbonPoint> MakeRibbon(std::span<const Point> points, Range startAndEndWidth, const Gradient& gradient,
                                    int tipLength) {
    std::vector<RibbonPoint> ribbon;
    for (size_t i = 0; i < points.size(); i++) {
        const float fraction = float(i) / std::max(1.f, float(points.size()) - 1);
        const float taper = tipLength > 0 ? std::min(1.f, float(i) / float(tipLength)) : 1;
        ribbon.push_back(
            {points[i], startAndEndWidth.Interpolate(fraction) * taper, Lerp(gradient.Top, gradient.Bottom, fraction)});
    }
    return ribbon;
}
}  // namespace

void DrawRibbon(std::span<const RibbonPoint> points, RibbonEdges edges) {
    DrawRibbon(points, edges == RibbonEdges::Glowing ? GetGlowBand() : GetSoftBand());
}

void DrawRibbon(std::span<const Point> points, Range startAndEndWidth, const Gradient& gradient, int tipLength) {
    DrawRibbon(MakeRibbon(points, startAndEndWidth, gradient, tipLength), GetSoftBand(), gradient.Glow);
}

void DrawGlowingRibbon(std::span<const Point> points, Range startAndEndWidth, const Gradient& gradient, int tipLength) {
    DrawRibbon(MakeRibbon(points, startAndEndWidth, gradient, tipLength), GetGlowBand(), gradient.Glow);
}

namespace {
// Returns the first part of a line. `share` is the number of its points, as a fraction of all points.
std::vector<Point> GetStartOfLine(std::span<const Point> points, float share) {
    const float lastPosition = share * float(points.size() - 1);
    const auto lastIndex = size_t(lastPosition);
    std::vector<Point> start(points.begin(), points.begin() + long(lastIndex) + 1);
    if (lastIndex + 1 < points.size())
        start.push_back(Lerp(points[lastIndex], points[lastIndex + 1], lastPosition - float(lastIndex)));
    return start;
}

// One of the strokes of a trail. The offset to the right and the width are fractions of the trail's width, and the
// length is a fraction of its length.
struct TrailStroke {
    float Offset, Width, Length;
};

// Draws a stroke, which narrows faster near the object than at its end.
void DrawTrailStroke(std::span<const Point> trail, Range trailWidth, const TrailStroke& stroke,
                     const Gradient& gradient, RibbonEdges edges) {
    constexpr float curvature = 1.1f;
    const std::vector<Point> points = GetStartOfLine(trail, stroke.Length);
    if (points.size() < 2) return;
    std::vector<RibbonPoint> ribbon;
    const Vec forwards = Direction(points[0] - points[1]);
    const Vec sideways = GetPerpendicular(forwards) * (stroke.Offset * trailWidth.From);
    const float headLength = trailWidth.From * stroke.Width / 2;
    constexpr float headWidth = .3f;  // fraction of the stroke's width
    ribbon.push_back({points[0] + sideways + forwards * headLength, 2 * headLength * headWidth, gradient.Top});
    for (size_t i = 0; i < points.size(); i++) {
        const float fraction = float(i) / float(points.size() - 1);
        const float width = Lerp(trailWidth.To, trailWidth.From, std::pow(1 - fraction, curvature));
        ribbon.push_back({points[i] + sideways, width * stroke.Width, Lerp(gradient.Top, gradient.Bottom, fraction)});
    }
    DrawRibbon(ribbon, edges);
}

// Draws a trail like a brush stroke: a white core near the object, a bright body, and two shorter strokes and a faint
// glow in the darker last color. The trail becomes transparent towards the last point, but not completely if it ends in
// a tip there.
void DrawTrail(std::span<const Point> points, const TrailStyle& style) {
    constexpr TrailStroke glow{0, 1.3f, 1}, leftSide{-.2f, .36f, .6f}, rightSide{.2f, .36f, .8f}, body{0, .44f, 1};
    constexpr float glowOpacity = .5f, tipOpacity = .3f, coreLength = .67f;
    constexpr Color white;
    if (points.size() < 2) return;
    const auto fade = [](Color color, float startAlpha, float endAlpha) {
        return Gradient(color.WithAlpha(color.A * startAlpha), color.WithAlpha(color.A * endAlpha));
    };
    // The trail of an object that hardly moves would be a shapeless spot.
    constexpr float minRelativeLength = 1.2f, fullRelativeLength = 1.8f, maxWidth = 100;  // the last one in pixels
    const float relativeLength = Distance(points.front(), points.back()) / std::clamp(style.Width.From, 1.f, maxWidth);
    const float growth =
        std::clamp((relativeLength - minRelativeLength) / (fullRelativeLength - minRelativeLength), 0.f, 1.f);
    const Range width{style.Width.From * growth, style.Width.To * growth};
    const Color first = style.Colors.Top, last = style.Colors.Bottom;
    const float endOpacity = width.To > 0 ? 0 : tipOpacity;
    const Color dark = last.WithAlpha(first.A);
    DrawTrailStroke(points, width, glow, fade(dark, glowOpacity, 0), RibbonEdges::Glowing);
    for (const TrailStroke& side : {leftSide, rightSide})
        DrawTrailStroke(points, width, side, fade(dark, 1, endOpacity), RibbonEdges::Sharp);
    DrawTrailStroke(points, width, body, fade(first, 1, endOpacity), RibbonEdges::Sharp);
    if (style.CoreWidth <= 0) return;
    const TrailStroke core{0, style.CoreWidth, coreLength};
    DrawTrailStroke(points, width, core, fade(white, first.A, first.A * endOpacity), RibbonEdges::Sharp);
}

// Returns the thickness of an arc as a fraction of its maximum. `fraction` is 0 at the start and 1 at the end.
float GetRelativeThickness(const Arc& arc, float fraction) {
    constexpr float pi = 3.14159265f;
    const bool isRing = arc.Sweep >= 360;
    if (isRing) return 1;
    if (arc.Shape == Arc::Ends::StartBlunt) return std::sqrt(1 - fraction);
    return std::sin(pi * fraction);
}

// Draws one layer of an arc. `share` is the part of the arc's thickness that the layer covers, from 0 at the outer edge
// to 1 at the inner edge.
void DrawArcLayer(Point center, const Arc& arc, Range share, Color color, const AtlasRegion& band) {
    constexpr float pixelsPerSegment = 12, radiansPerDegree = .01745f;
    constexpr int minSegmentCount = 12, maxSegmentCount = 48;
    const float length = std::abs(arc.Sweep) * radiansPerDegree * arc.Radius;
    const int segmentCount = std::clamp(int(length / pixelsPerSegment), minSegmentCount, maxSegmentCount);
    Renderer::Vertex previousOuter, previousInner;
    for (int i = 0; i <= segmentCount; i++) {
        const float fraction = float(i) / float(segmentCount);
        const Direction direction = Direction::FromDegrees(-(arc.StartAngle + arc.Sweep * fraction));
        const float thickness = arc.Thickness * GetRelativeThickness(arc, fraction);
        const Renderer::Vertex outer{center + direction * (arc.Radius - thickness * share.From), {.5f, 0}, color};
        const Renderer::Vertex inner{center + direction * (arc.Radius - thickness * share.To), {.5f, 1}, color};
        if (i > 0) {
            const Renderer::Vertex segment[] = {previousOuter, outer, inner, previousInner};
            Renderer::DrawPolygon(band, segment);
        }
        previousOuter = outer;
        previousInner = inner;
    }
}
}  // namespace

void DrawArc(Point center, const Arc& arc, Color color) {
    constexpr Color white;
    constexpr float maxLineWidth = 34, maxRelativeWidth = .85f;  // pixels, and as a fraction of the thickness
    constexpr float coreStart = .26f, coreEnd = .68f;            // fractions of the line's width
    const float lineWidth = std::min(maxLineWidth / std::max(1.f, arc.Thickness), maxRelativeWidth);
    DrawArcLayer(center, arc, {0, 1}, color, GetBladeBand());
    DrawArcLayer(center, arc, {0, lineWidth}, color, GetSoftBand());
    if (!arc.HasCore) return;
    DrawArcLayer(center, arc, {lineWidth * coreStart, lineWidth * coreEnd}, white.WithAlpha(color.A), GetSoftBand());
}

std::vector<Point> Line::GetPoints() const {
    const bool isCircle = Radius > 0;
    const bool isLightning = Jitter > 0;
    if (!Places.empty()) return Places;
    if (isCircle) return MakeCircle(Radius);
    constexpr int beamSegmentCount = 6;  // several, so that a beam can fade in a Clearing
    const int segmentCount = isLightning ? GetLightningSegmentCount(Distance(To, Point())) : beamSegmentCount;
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
    if (Soft) DrawGlowingRibbon(points, widthInPixels, colors);
    else if (Glow) DrawWithGlow(points, widthInPixels, colors);
    else DrawRibbon(points, widthInPixels, colors);
    if (Tip) DrawTip(points, widthInPixels.To, colors.Bottom);
}

Gradient Line::GetColors() const {
    const auto adjust = [this](::Color color) { return ApplyTone(Tone, color.WithAlpha(color.A * Opacity)); };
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
    bool HasHit;
    bool FadesInClearing;
    double EndTime;
    float Duration;
    Ref<Object> Scene;
};
std::vector<RemainingTrail> remainingTrails;

void RemoveExpiredTrails() {
    const double now = Time::Now();
    std::erase_if(remainingTrails, [now](const RemainingTrail& trail) { return !trail.Scene || now >= trail.EndTime; });
}

// The flash of a hit appears first, and then a crescent on the ground. Both are fractions of the time for which the hit
// is visible.
constexpr float flashEnd = .27f, fadeStart = .5f;

// Returns the size of a hit, which grows. `progress` is the elapsed fraction of the time for which the hit is visible.
float GetSizeOfHit(const TrailStyle& style, float progress) {
    constexpr float minSize = 1.8f, growth = 1.1f;            // multiples of the trail's width
    constexpr float minTrailWidth = 60, maxTrailWidth = 110;  // pixels
    return std::clamp(style.Width.From, minTrailWidth, maxTrailWidth) * (minSize + growth * std::sqrt(progress));
}

void DrawFlashOfHit(Point center, const TrailStyle& style, float progress) {
    constexpr float relativeCoreSize = .62f;
    constexpr float degreesPerPixel = 7;  // gives each hit another rotation
    constexpr Color white;
    const float length = GetSizeOfHit(style, progress);
    const Vec size{length, length};
    const Color color = style.Colors.Top;
    Renderer::TransformScope transform(Transform::Create(center, {1, 1}, center.X * degreesPerPixel));
    style.Impact.Draw(Rect::FromCenter({}, size), color);
    style.Impact.Draw(Rect::FromCenter({}, size * relativeCoreSize), white.WithAlpha(color.A));
}

void DrawCrescentOfHit(Point center, const TrailStyle& style, float progress) {
    constexpr float relativeHeight = .52f, whiteness = .35f;
    constexpr Color white;
    static const Picture crescent = Picture::FindOrUsePlaceholder("Impact/Ground");
    const float length = GetSizeOfHit(style, progress);
    const float opacity = std::min(1.f, (1 - progress) / (1 - fadeStart));
    const Color color = Lerp(style.Colors.Top, white, whiteness).WithAlpha(style.Colors.Top.A * opacity);
    crescent.Draw(Rect::FromCenter(center, {length, length * relativeHeight}), color);
}
}  // namespace

// Returns the elapsed fraction of the time for which the hit is visible. It is more than 1 after this time.
static float GetProgressOfHit(const RemainingTrail& trail) {
    constexpr float hitEnd = .25f;  // remaining share of the trail's time
    const float remainingShare = float(trail.EndTime - Time::Now()) / trail.Duration;
    return (1 - remainingShare) / (1 - hitEnd);
}

void DrawRemainingTrails() {
    RemoveExpiredTrails();
    const double now = Time::Now();
    for (const RemainingTrail& trail : remainingTrails) {
        const float remainingShare = float(trail.EndTime - now) / trail.Duration;
        const ClearingScope clearing(trail.FadesInClearing, AttackLayer::Ground);
        // The trail keeps its width and disappears before the shape of the hit, so that no thin line remains.
        constexpr float trailEnd = .4f;  // remaining share of the time
        const float trailShare = (remainingShare - trailEnd) / (1 - trailEnd);
        if (trailShare > 0) DrawTrail(GetStartOfLine(trail.Points, trailShare), trail.Style);
        const float hitProgress = GetProgressOfHit(trail);
        if (trail.HasHit && hitProgress >= flashEnd && hitProgress < 1)
            DrawCrescentOfHit(trail.Points.front(), trail.Style, hitProgress);
    }
}

void DrawFlashesOfHits() {
    for (const RemainingTrail& trail : remainingTrails) {
        const float hitProgress = GetProgressOfHit(trail);
        if (!trail.HasHit || hitProgress >= flashEnd) continue;
        const ClearingScope clearing(trail.FadesInClearing, AttackLayer::AboveFighters);
        DrawFlashOfHit(trail.Points.front(), trail.Style, hitProgress);
    }
}

TrailStyle Trail::GetStyle(float scale) const {
    const float widthFactor = scale * SizeFactor * PixelsPerUnit;
    const auto adjust = [this](::Color color) { return ApplyTone(Tone, color.WithAlpha(color.A * Opacity)); };
    return {.Width = {Width.From * widthFactor, Width.To * widthFactor},
            .CoreWidth = Core * CoreFactor,
            .Colors = {adjust(Color.Top), adjust(Color.Bottom)},
            .Impact = Impact};
}

void Trail::OnDisable() {
    const bool isInWorld = GetComponent<Box>() == nullptr;
    if (isInWorld && Remains > 0 && points.size() > 1) {
        RemainingTrail trail{.Style = GetStyle(Owner().WorldScale().X),
                             .HasHit = HasHit,
                             .FadesInClearing = FadesInClearing,
                             .EndTime = ::Time::Now() + Remains * RemainsFactor,
                             .Duration = Remains * RemainsFactor};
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
             .Sweep = Length * LengthFactor,
             .Shape = Arc::Ends::StartBlunt,
             .HasCore = HasCore},
            ApplyTone(Tone, Color.WithAlpha(Color.A * Opacity)));
}
