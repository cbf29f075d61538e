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

// Returns how much the light rays from the center cover a position, from 0 to 1. The rays fade out towards the distance
// `reach`.
static float GetRayCoverage(Vec from, int rays, float reach) {
    constexpr float fullTurn = 6.28f, sharpness = .3f;
    float turns = from.AngleDegrees() / 360 * rays, length = from.Length();
    float wave = std::fabs(turns - std::floor(turns) - .5f) * 2 - .5f;  // positive inside a ray
    float rayDistance = length * fullTurn / rays;                       // distance between two rays at this position
    return std::clamp(.5f + wave * rayDistance * sharpness, 0.f, 1.f) * std::max(0.f, 1 - length / reach);
}

// Returns the distance to the border of a rounded rectangle, which is negative inside. `from` is relative to the
// center.
static float GetDistanceToBorder(Vec from, Vec half, float r) {
    // Distance beyond the centers of the rounded corners on each axis.
    Vec past = {std::fabs(from.X) - half.X + r, std::fabs(from.Y) - half.Y + r};
    float outside = Vec{std::max(past.X, 0.f), std::max(past.Y, 0.f)}.Length();
    float inside = std::min(std::max(past.X, past.Y), 0.f);
    return outside + inside - r;
}

void PaintLayer(Bitmap& target, const FrameLayer& layer, float zoom, Point origin) {
    Vec halfSize = layer.Area.Size() * (zoom / 2);
    Point center = origin + layer.Area.Center().ToVec() * zoom;
    float cornerRadius = std::min({layer.R * zoom, halfSize.X, halfSize.Y});
    float ringWidth = layer.Ring * zoom;
    float softness = layer.Soft * zoom;
    Pixel top = ToPixel(layer.Colors.Top), bottom = ToPixel(layer.Colors.Bottom);

    float margin = softness + 1;
    int firstColumn = std::max(0, int(center.X - halfSize.X - margin)),
        endColumn = std::min(target.W, int(center.X + halfSize.X + margin) + 1);
    int firstRow = std::max(0, int(center.Y - halfSize.Y - margin)),
        endRow = std::min(target.H, int(center.Y + halfSize.Y + margin) + 1);
    for (int y = firstRow; y < endRow; y++) {
        float gradientPosition = std::clamp((y + .5f - center.Y) / halfSize.Y * .5f + .5f, 0.f, 1.f);
        Pixel color = top + (bottom - top) * gradientPosition;
        for (int x = firstColumn; x < endColumn; x++) {
            Vec offset = Point{x + .5f, y + .5f} - center;
            float distance = GetDistanceToBorder(offset, halfSize, cornerRadius);
            float coverage = std::clamp(.5f - distance, 0.f, 1.f);
            if (softness > 0) coverage = SmoothStep(std::clamp(.5f - distance / (2 * softness), 0.f, 1.f));
            if (ringWidth > 0) coverage *= std::clamp(.5f + distance + ringWidth, 0.f, 1.f);
            if (layer.Rays) coverage *= GetRayCoverage(offset, layer.Rays, halfSize.Length());
            Pixel& pixel = target.At(x, y);
            pixel = color * coverage + pixel * (1 - color.a * coverage);
        }
    }
}

std::vector<FrameLayer> FrameStyle::GetLayers(const Rect& area) const {
    std::vector<FrameLayer> layers;
    float cornerRadius = GetCornerRadius(area);
    constexpr Color light{1, 1, 1}, dark{.05f, .02f, .12f, .45f};
    Rect areaWithSide{area.X, area.Y, area.W, area.H + Side};
    if (Shadow > 0) {
        Rect shadowArea = areaWithSide.Translated({0, Shadow * .6f}).Inset(Shadow * .2f);
        layers.push_back({.Area = shadowArea, .R = cornerRadius, .Colors = dark, .Soft = Shadow});
    }
    if (Side > 0) {
        constexpr float shaded = .8f;
        Color edge = Edge.Width > 0 ? Edge.Tint : Fill.Bottom;
        Color underside{edge.R * shaded, edge.G * shaded, edge.B * shaded, edge.A};
        layers.push_back({.Area = areaWithSide, .R = cornerRadius, .Colors = underside});
    }

    Rect inside = area.Inset(std::max(0.f, Edge.Width - .6f));  // extends under the edge, so that no gap is visible
    float innerRadius = std::max(0.f, cornerRadius - Edge.Width);
    layers.push_back({.Area = inside, .R = innerRadius, .Colors = Fill});
    if (Rays) layers.push_back({.Area = inside, .R = innerRadius, .Colors = light.WithAlpha(.2f), .Rays = Rays});
    if (Gloss > 0) {
        constexpr float upperHalf = .46f;
        Rect glossArea = inside.Inset(Inner + 1);
        glossArea.H *= upperHalf;
        Gradient fading(light.WithAlpha(Gloss * 1.2f), light.WithAlpha(Gloss * .55f));
        layers.push_back({.Area = glossArea, .R = std::max(0.f, innerRadius - Inner), .Colors = fading});
    }
    if (Inner > 0) {
        Gradient rim(light.WithAlpha(.62f), light.WithAlpha(.16f));
        layers.push_back({.Area = area.Inset(Edge.Width), .R = innerRadius, .Colors = rim, .Ring = Inner * .75f});
    }
    if (Edge.Width > 0) layers.push_back({.Area = area, .R = cornerRadius, .Colors = Edge.Tint, .Ring = Edge.Width});
    return layers;
}

namespace {
// A white frame layer in the texture atlas, in the smallest size that contains its corners. Drawing stretches only the
// middle.
struct Mask {
    ::AtlasRegion Region;
    // Size of the unstretched corners, and width of the border around the layer. Both are in bitmap pixels.
    float Corner = 0, Margin = 0;
};

const Mask& GetMask(float r, float ring, float soft, int rays = 0) {
    auto toQuarters = [](float f) { return int(std::round(f * 4)); };
    static std::map<std::array<int, 4>, Mask> masks;
    Mask& mask = masks[{toQuarters(r), toQuarters(ring), toQuarters(soft), rays}];
    if (Renderer::IsInAtlas(mask.Region)) return mask;
    mask.Margin = std::ceil(soft) + 1;
    mask.Corner = mask.Margin + std::ceil(std::max(r, ring) + soft) + 1;
    int side = int(mask.Corner) * 2 + 2;
    if (rays) {  // rays are stretched as a whole
        constexpr int enoughForRays = 768;
        mask = {{}, 0, 0};
        side = enoughForRays;
    }
    Bitmap bitmap(side, side);
    Rect area = Rect{0, 0, float(side), float(side)}.Inset(mask.Margin);
    PaintLayer(bitmap, {.Area = area, .R = r, .Colors = Color{}, .Ring = ring, .Soft = soft, .Rays = rays}, 1, {});
    mask.Region = Renderer::AddToAtlas(bitmap);
    return mask;
}

// Draws light rays that rotate slowly around the center.
void DrawRays(const FrameLayer& layer, Color tint) {
    constexpr double degreesPerSecond = 1.5;
    float rotation = float(std::fmod(Time::NowIncludingPauses() * degreesPerSecond, 360));
    Rect to = layer.Area.Inset(layer.R * .25f);  // keeps the rays inside the rounded corners
    auto corner = [&](float x, float y) {
        Vec from{x * to.W, y * to.H};
        Point maskPosition = Point{.5f, .5f} + (from / to.Size().Length()).Rotated(rotation);
        return Renderer::Vertex{to.Center() + from, maskPosition, layer.Colors.Top * tint};
    };
    Renderer::Vertex corners[] = {corner(-.5f, -.5f), corner(.5f, -.5f), corner(.5f, .5f), corner(-.5f, .5f)};
    Renderer::DrawPolygon(GetMask(0, 0, 0, layer.Rays).Region, corners);
}

void DrawLayer(const FrameLayer& layer, float zoom, Color tint) {
    if (layer.Rays) return DrawRays(layer, tint);
    constexpr float maxCorner = 450;  // pixels; a larger corner looks the same with this resolution
    float r = std::min({layer.R, layer.Area.W / 2, layer.Area.H / 2});
    zoom = std::min(zoom, maxCorner / std::max(r, 1.f));
    const Mask& mask = GetMask(r * zoom, layer.Ring * zoom, layer.Soft * zoom);
    if (!Renderer::IsInAtlas(mask.Region)) return;
    Rect to = layer.Area.Inset(-mask.Margin / zoom);
    float side = mask.Region.Area.W, cornerFraction = mask.Corner / side;
    float corner = std::min({mask.Corner / zoom, to.W / 2, to.H / 2});
    // Nine-patch drawing: the borders of the nine parts on the screen and in the mask.
    float xBorders[] = {to.X, to.X + corner, to.MaxX() - corner, to.MaxX()};
    float yBorders[] = {to.Y, to.Y + corner, to.MaxY() - corner, to.MaxY()};
    float maskBorders[] = {0, cornerFraction, 1 - cornerFraction, 1};
    auto colorAt = [&](float y) {
        float t = std::clamp((y - layer.Area.Y) / layer.Area.H, 0.f, 1.f);
        return Lerp(layer.Colors.Top, layer.Colors.Bottom, t) * tint;
    };
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            Rect piece{xBorders[column], yBorders[row], xBorders[column + 1] - xBorders[column],
                       yBorders[row + 1] - yBorders[row]};
            bool isHollow = layer.Ring > 0 && row == 1 && column == 1;
            if (piece.IsEmpty() || isHollow) continue;
            Rect part{maskBorders[column], maskBorders[row], maskBorders[column + 1] - maskBorders[column],
                      maskBorders[row + 1] - maskBorders[row]};
            Renderer::DrawImage(mask.Region, piece, {colorAt(piece.Y), colorAt(piece.MaxY()), layer.Colors.Glow}, part);
        }
}
}  // namespace

void FrameStyle::Draw(const Rect& area, Color tint) const {
    if (!IsVisible() || area.IsEmpty() || !Renderer::IsAreaVisible(area.Inset(-Side - 2 * Shadow))) return;
    // Use the zoom of the screen instead of the current transform, which changes while a panel opens.
    float zoom = Renderer::GetScreenTransform().GetAverageScale();
    for (auto& layer : GetLayers(area)) DrawLayer(layer, zoom, tint);
}
