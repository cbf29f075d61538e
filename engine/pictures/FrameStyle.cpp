#include "engine/pictures/FrameStyle.h"

#include <cmath>
#include <map>

#include "engine/base/Time.h"
#include "engine/pictures/Bitmap.h"

bool FromText(std::string_view text, Gradient& result) {
    size_t comma = text.find(',');
    Gradient read;
    if (!FromText(text.substr(0, comma), read.Top)) return false;
    read.Bottom = read.Top;
    if (comma != text.npos && !FromText(text.substr(comma + 1), read.Bottom)) return false;
    result = read;
    return true;
}
std::string ToText(const Gradient& gradient) { return ToText(gradient.Top) + "," + ToText(gradient.Bottom); }

bool FromText(std::string_view text, Edge& result) {
    size_t comma = text.find(',');
    Edge read;
    if (!ReadValue(Value(std::string(text.substr(0, comma))), read.Width)) return false;
    if (comma != text.npos && !FromText(text.substr(comma + 1), read.Tint)) return false;
    result = read;
    return true;
}
std::string ToText(const Edge& edge) { return MakeValue(edge.Width).ToText() + "," + ToText(edge.Tint); }

namespace {
// Returns how much the light rays from the center cover a position, from 0 to 1. The rays fade out towards the distance
// `maxDistance`.
float GetRayCoverage(Vec offsetFromCenter, int rayCount, float maxDistance) {
    constexpr float fullTurn = 6.28f, sharpness = .3f;
    float distance = offsetFromCenter.Length();
    float rayPosition = offsetFromCenter.AngleDegrees() / 360 * rayCount;
    float wave = std::fabs(rayPosition - std::floor(rayPosition) - .5f) * 2 - .5f;  // positive inside a ray
    float distanceBetweenRays = distance * fullTurn / rayCount;
    float brightness = std::max(0.f, 1 - distance / maxDistance);
    return std::clamp(.5f + wave * distanceBetweenRays * sharpness, 0.f, 1.f) * brightness;
}

// Returns the distance to the border of a rounded rectangle. The distance is negative inside the rectangle.
float GetDistanceToBorder(Vec offsetFromCenter, Vec halfSize, float cornerRadius) {
    // How far the position is beyond the center of the nearest rounded corner on each axis. Negative between the
    // centers of two corners.
    Vec beyond = {std::fabs(offsetFromCenter.X) - halfSize.X + cornerRadius,
                  std::fabs(offsetFromCenter.Y) - halfSize.Y + cornerRadius};
    float outside = Vec{std::max(beyond.X, 0.f), std::max(beyond.Y, 0.f)}.Length();
    float inside = std::min(std::max(beyond.X, beyond.Y), 0.f);
    return outside + inside - cornerRadius;
}

// The shape of a frame layer in a bitmap. All lengths are in bitmap pixels.
struct LayerShape {
    Point Center;
    Vec HalfSize;
    float CornerRadius, RingWidth, FadeDistance;
    int RayCount;

    LayerShape(const FrameLayer& layer, float zoom, Point origin)
        : Center(origin + layer.Area.Center().ToVec() * zoom),
          HalfSize(layer.Area.Size() * (zoom / 2)),
          CornerRadius(std::min({layer.CornerRadius * zoom, HalfSize.X, HalfSize.Y})),
          RingWidth(layer.RingWidth * zoom),
          FadeDistance(layer.FadeDistance * zoom),
          RayCount(layer.RayCount) {}

    // Returns the pixels that the layer can cover.
    PixelArea GetCoveredArea(const Bitmap& target) const {
        float margin = FadeDistance + 1;
        return {.Left = std::max(0, int(Center.X - HalfSize.X - margin)),
                .Top = std::max(0, int(Center.Y - HalfSize.Y - margin)),
                .Right = std::min(target.W, int(Center.X + HalfSize.X + margin) + 1),
                .Bottom = std::min(target.H, int(Center.Y + HalfSize.Y + margin) + 1)};
    }

    // Returns how much the layer covers a pixel, from 0 to 1.
    float GetCoverage(Point pixelCenter) const {
        Vec offset = pixelCenter - Center;
        float distance = GetDistanceToBorder(offset, HalfSize, CornerRadius);
        float coverage = std::clamp(.5f - distance, 0.f, 1.f);
        if (FadeDistance > 0) coverage = SmoothStep(std::clamp(.5f - distance / (2 * FadeDistance), 0.f, 1.f));
        if (RingWidth > 0) coverage *= std::clamp(.5f + distance + RingWidth, 0.f, 1.f);
        if (RayCount > 0) coverage *= GetRayCoverage(offset, RayCount, HalfSize.Length());
        return coverage;
    }
};
}  // namespace

void PaintFrameLayer(Bitmap& target, const FrameLayer& layer, float zoom, Point origin) {
    const LayerShape shape(layer, zoom, origin);
    const PixelArea coveredArea = shape.GetCoveredArea(target);
    const Pixel topColor = ToPixel(layer.Colors.Top), bottomColor = ToPixel(layer.Colors.Bottom);
    for (int y = coveredArea.Top; y < coveredArea.Bottom; y++) {
        float relativeHeight = (y + .5f - shape.Center.Y) / shape.HalfSize.Y * .5f + .5f;
        Pixel color = topColor + (bottomColor - topColor) * std::clamp(relativeHeight, 0.f, 1.f);
        for (int x = coveredArea.Left; x < coveredArea.Right; x++) {
            float coverage = shape.GetCoverage({x + .5f, y + .5f});
            Pixel& pixel = target.At(x, y);
            pixel = Blend(color * coverage, pixel);
        }
    }
}

namespace {
constexpr Color White;

float GetInnerCornerRadius(const FrameStyle& style, const Rect& area) {
    return std::max(0.f, style.GetCornerRadius(area) - style.Edge.Width);
}

Rect GetAreaWithUnderside(const FrameStyle& style, const Rect& area) {
    return {area.X, area.Y, area.W, area.H + style.Side};
}

FrameLayer CreateShadow(const FrameStyle& style, const Rect& area) {
    constexpr Color shadowColor{.05f, .02f, .12f, .45f};
    Vec offset{0, style.Shadow * .6f};
    Rect shadowArea = GetAreaWithUnderside(style, area).Translated(offset).Inset(style.Shadow * .2f);
    return {.Area = shadowArea,
            .CornerRadius = style.GetCornerRadius(area),
            .Colors = shadowColor,
            .FadeDistance = style.Shadow};
}

FrameLayer CreateUnderside(const FrameStyle& style, const Rect& area) {
    constexpr float brightness = .8f;
    Color edgeColor = style.Edge.Width > 0 ? style.Edge.Tint : style.Fill.Bottom;
    Color darkColor{edgeColor.R * brightness, edgeColor.G * brightness, edgeColor.B * brightness, edgeColor.A};
    return {
        .Area = GetAreaWithUnderside(style, area), .CornerRadius = style.GetCornerRadius(area), .Colors = darkColor};
}

// Creates the reflection on the upper half of the frame. `fillArea` is the area inside the edge.
FrameLayer CreateGloss(const FrameStyle& style, const Rect& fillArea, float fillCornerRadius) {
    constexpr float relativeHeight = .46f;
    Rect glossArea = fillArea.Inset(style.Inner + 1);
    glossArea.H *= relativeHeight;
    // A flat reflection has smaller corners than the frame, so it must be narrower to stay inside the frame.
    const float frameRadius = std::max(0.f, fillCornerRadius - style.Inner);
    const float cornerRadius = std::min(frameRadius, glossArea.H / 2);
    const float narrowing = std::min(frameRadius - cornerRadius, glossArea.W / 4);
    glossArea.X += narrowing;
    glossArea.W -= 2 * narrowing;
    Gradient fadingWhite(White.WithAlpha(style.Gloss * 1.2f), White.WithAlpha(style.Gloss * .55f));
    return {.Area = glossArea, .CornerRadius = cornerRadius, .Colors = fadingWhite};
}

// Creates the light line inside the edge.
FrameLayer CreateInnerLine(const FrameStyle& style, const Rect& area) {
    Gradient fadingWhite(White.WithAlpha(.62f), White.WithAlpha(.16f));
    return {.Area = area.Inset(style.Edge.Width),
            .CornerRadius = GetInnerCornerRadius(style, area),
            .Colors = fadingWhite,
            .RingWidth = style.Inner * .75f};
}
}  // namespace

std::vector<FrameLayer> FrameStyle::GetLayers(const Rect& area) const {
    constexpr float edgeOverlap = .6f;  // pixels; the fill extends under the edge, so that no gap is visible
    Rect fillArea = area.Inset(std::max(0.f, Edge.Width - edgeOverlap));
    float fillRadius = GetInnerCornerRadius(*this, area);
    Color rayColor = White.WithAlpha(.2f);

    std::vector<FrameLayer> layers;
    if (Shadow > 0) layers.push_back(CreateShadow(*this, area));
    if (Side > 0) layers.push_back(CreateUnderside(*this, area));
    layers.push_back({.Area = fillArea, .CornerRadius = fillRadius, .Colors = Fill});
    if (Rays > 0)
        layers.push_back({.Area = fillArea, .CornerRadius = fillRadius, .Colors = rayColor, .RayCount = Rays});
    if (Gloss > 0) layers.push_back(CreateGloss(*this, fillArea, fillRadius));
    if (Inner > 0) layers.push_back(CreateInnerLine(*this, area));
    if (Edge.Width > 0)
        layers.push_back(
            {.Area = area, .CornerRadius = GetCornerRadius(area), .Colors = Edge.Tint, .RingWidth = Edge.Width});
    return layers;
}

namespace {
// A white rounded rectangle in the texture atlas, in the smallest size that contains its corners. When it is drawn,
// only the middle is stretched.
struct RoundedRectMask {
    AtlasRegion Region;
    // Size of the unstretched corners, and width of the border around the rectangle. Both are in bitmap pixels.
    float CornerSize = 0, Margin = 0;
};

// Renders a white layer that fills a square bitmap except for its margin.
AtlasRegion RenderMask(int bitmapSide, float margin, FrameLayer layer) {
    layer.Area = Rect{0, 0, float(bitmapSide), float(bitmapSide)}.Inset(margin);
    layer.Colors = White;
    Bitmap bitmap(bitmapSide, bitmapSide);
    PaintFrameLayer(bitmap, layer);
    return Renderer::AddToAtlas(bitmap);
}

// Renders the mask for these lengths, which are in bitmap pixels.
RoundedRectMask RenderRoundedRectMask(float cornerRadius, float ringWidth, float fadeDistance) {
    constexpr int smoothedEdge = 1;  // pixels on both sides of the rectangle's border
    constexpr int stretchableMiddle = 2;
    const float widthOutsideBorder = std::ceil(fadeDistance) + smoothedEdge;
    const float widthInsideBorder = std::ceil(std::max(cornerRadius, ringWidth) + fadeDistance) + smoothedEdge;
    const float cornerSize = widthOutsideBorder + widthInsideBorder;
    const int bitmapSide = 2 * int(cornerSize) + stretchableMiddle;
    const AtlasRegion region =
        RenderMask(bitmapSide, widthOutsideBorder,
                   {.CornerRadius = cornerRadius, .RingWidth = ringWidth, .FadeDistance = fadeDistance});
    return {.Region = region, .CornerSize = cornerSize, .Margin = widthOutsideBorder};
}

// Returns the mask for these lengths, which are in bitmap pixels. Similar layers share a mask.
const RoundedRectMask& GetRoundedRectMask(float cornerRadius, float ringWidth, float fadeDistance) {
    auto toQuarters = [](float length) { return int(std::round(length * 4)); };
    static std::map<std::array<int, 3>, RoundedRectMask> masks;
    RoundedRectMask& mask = masks[{toQuarters(cornerRadius), toQuarters(ringWidth), toQuarters(fadeDistance)}];
    if (!Renderer::IsStillInAtlas(mask.Region)) mask = RenderRoundedRectMask(cornerRadius, ringWidth, fadeDistance);
    return mask;
}

// Returns a square mask with `rayCount` light rays from its center.
const AtlasRegion& GetRayMask(int rayCount) {
    constexpr int bitmapSide = 512;
    static std::map<int, AtlasRegion> masks;
    AtlasRegion& mask = masks[rayCount];
    if (!Renderer::IsStillInAtlas(mask)) mask = RenderMask(bitmapSide, /*margin=*/0, {.RayCount = rayCount});
    return mask;
}

// Draws light rays that rotate slowly around the center.
void DrawRays(const FrameLayer& layer, Color tint) {
    constexpr double degreesPerSecond = 1.5;
    const float rotation = float(std::fmod(Time::RealTimeNow() * degreesPerSecond, 360));
    constexpr float marginPerCornerRadius = .25f;  // keeps the rays inside the rounded corners
    const Rect area = layer.Area.Inset(layer.CornerRadius * marginPerCornerRadius);
    const float diagonal = area.Size().Length();  // the rotating mask is a square with sides of this length
    auto createCorner = [&](float relativeX, float relativeY) {
        const Vec offset{relativeX * area.W, relativeY * area.H};
        const Point maskCenter{.5f, .5f};
        const Point maskPosition = maskCenter + (offset / diagonal).Rotated(rotation);
        return Renderer::Vertex{area.Center() + offset, maskPosition, layer.Colors.Top * tint};
    };
    const Renderer::Vertex corners[] = {createCorner(-.5f, -.5f), createCorner(.5f, -.5f), createCorner(.5f, .5f),
                                        createCorner(-.5f, .5f)};
    Renderer::DrawPolygon(GetRayMask(layer.RayCount), corners);
}

// Divides an area into three rows and three columns. Only the corners have a fixed size.
class NinePatch {
public:
    NinePatch(const Rect& area, float cornerSize)
        : xBorders{area.X, area.X + cornerSize, area.MaxX() - cornerSize, area.MaxX()},
          yBorders{area.Y, area.Y + cornerSize, area.MaxY() - cornerSize, area.MaxY()} {}

    Rect GetPart(int row, int column) const {
        return {xBorders[column], yBorders[row], xBorders[column + 1] - xBorders[column],
                yBorders[row + 1] - yBorders[row]};
    }

private:
    float xBorders[4], yBorders[4];
};

Color GetColorAt(const FrameLayer& layer, float y) {
    float relativeHeight = std::clamp((y - layer.Area.Y) / layer.Area.H, 0.f, 1.f);
    return Lerp(layer.Colors.Top, layer.Colors.Bottom, relativeHeight);
}

// Draws the part `source` of a mask in the colors of the layer.
void DrawLayerPart(const FrameLayer& layer, const AtlasRegion& mask, const Rect& source, const Rect& target,
                   Color tint) {
    if (target.IsEmpty()) return;
    const Color topColor = GetColorAt(layer, target.Y) * tint;
    const Color bottomColor = GetColorAt(layer, target.MaxY()) * tint;
    Renderer::DrawImage(mask, target, {topColor, bottomColor, layer.Colors.Glow}, source);
}

// Draws a mask in the area and in the colors of a layer. `maskZoom` is the number of mask pixels per layer pixel.
void DrawMask(const RoundedRectMask& mask, float maskZoom, const FrameLayer& layer, Color tint) {
    const Rect drawnArea = layer.Area.Expanded(mask.Margin / maskZoom);
    const float drawnCornerSize = std::min({mask.CornerSize / maskZoom, drawnArea.W / 2, drawnArea.H / 2});
    const NinePatch targetParts(drawnArea, drawnCornerSize);
    const NinePatch maskParts({0, 0, 1, 1}, mask.CornerSize / mask.Region.Area.W);
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            const bool isMiddle = row == 1 && column == 1;
            const bool isInsideRing = isMiddle && layer.RingWidth > 0;
            if (isInsideRing) continue;
            DrawLayerPart(layer, mask.Region, maskParts.GetPart(row, column), targetParts.GetPart(row, column), tint);
        }
}

void DrawRoundedRect(const FrameLayer& layer, float screenZoom, Color tint) {
    constexpr float maxMaskRadius = 450;  // mask pixels; a larger corner looks the same with this resolution
    const float cornerRadius = std::min({layer.CornerRadius, layer.Area.W / 2, layer.Area.H / 2});
    const float maskZoom = std::min(screenZoom, maxMaskRadius / std::max(cornerRadius, 1.f));
    const RoundedRectMask& mask =
        GetRoundedRectMask(cornerRadius * maskZoom, layer.RingWidth * maskZoom, layer.FadeDistance * maskZoom);
    if (Renderer::IsStillInAtlas(mask.Region)) DrawMask(mask, maskZoom, layer, tint);
}
}  // namespace

void FrameStyle::Draw(const Rect& area, Color tint) const {
    if (!IsVisible() || area.IsEmpty()) return;
    const float undersideHeight = Side, maxShadowOverhang = 2 * Shadow;
    const bool isOnScreen = Renderer::IsAreaVisible(area.Expanded(undersideHeight + maxShadowOverhang));
    if (!isOnScreen) return;

    // Use the zoom of the screen instead of the current transform, which changes while a panel opens.
    const float screenZoom = Renderer::GetScreenTransform().GetAverageScale();
    for (const FrameLayer& layer : GetLayers(area)) {
        const bool hasLightRays = layer.RayCount > 0;
        if (hasLightRays) DrawRays(layer, tint);
        else DrawRoundedRect(layer, screenZoom, tint);
    }
}
