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
std::string ToText(const Edge& edge) { return WriteValue(edge.Width).ToText() + "," + ToText(edge.Tint); }

// Returns how much light rays from the center cover a position, from 0 to 1. The rays fade out and end at the distance
// `reach`.
static float RayAt(Vec from, int rays, float reach) {
    constexpr float fullTurn = 6.28f, sharpness = .3f;
    float turns = from.AngleDegrees() / 360 * rays, length = from.Length();
    float wave = std::fabs(turns - std::floor(turns) - .5f) * 2 - .5f;  // positive inside a ray
    float apart = length * fullTurn / rays;                             // distance between two rays at this position
    return std::clamp(.5f + wave * apart * sharpness, 0.f, 1.f) * std::max(0.f, 1 - length / reach);
}

// Returns the distance to the border of a rounded rectangle. Negative inside. `from` is relative to the center.
static float DistanceToBorder(Vec from, Vec half, float r) {
    // Distance beyond the centers of the rounded corners on each axis.
    Vec past = {std::fabs(from.X) - half.X + r, std::fabs(from.Y) - half.Y + r};
    float outside = Vec{std::max(past.X, 0.f), std::max(past.Y, 0.f)}.Length();
    float inside = std::min(std::max(past.X, past.Y), 0.f);
    return outside + inside - r;
}

void PaintLayer(Bitmap& target, const FrameLayer& layer, float zoom, Point origin) {
    Vec half = layer.Area.Size() * (zoom / 2);
    Point center = origin + layer.Area.Center().ToVec() * zoom;
    float r = std::min({layer.R * zoom, half.X, half.Y}), ring = layer.Ring * zoom, soft = layer.Soft * zoom;
    Pixel top = ToPixel(layer.Colors.Top), bottom = ToPixel(layer.Colors.Bottom);

    float margin = soft + 1;
    int left = std::max(0, int(center.X - half.X - margin)),
        right = std::min(target.W, int(center.X + half.X + margin) + 1);
    int first = std::max(0, int(center.Y - half.Y - margin)),
        last = std::min(target.H, int(center.Y + half.Y + margin) + 1);
    for (int y = first; y < last; y++) {
        float down = std::clamp((y + .5f - center.Y) / half.Y * .5f + .5f, 0.f, 1.f);
        Pixel color = top + (bottom - top) * down;
        for (int x = left; x < right; x++) {
            Vec from = Point{x + .5f, y + .5f} - center;
            float away = DistanceToBorder(from, half, r);
            float cover = std::clamp(.5f - away, 0.f, 1.f);
            if (soft > 0) cover = SmoothStep(std::clamp(.5f - away / (2 * soft), 0.f, 1.f));
            if (ring > 0) cover *= std::clamp(.5f + away + ring, 0.f, 1.f);
            if (layer.Rays) cover *= RayAt(from, layer.Rays, half.Length());
            Pixel& under = target.At(x, y);
            under = color * cover + under * (1 - color.a * cover);
        }
    }
}

std::vector<FrameLayer> FrameStyle::GetLayers(const Rect& area) const {
    std::vector<FrameLayer> coats;
    float r = GetCornerRadius(area);
    constexpr Color light{1, 1, 1}, dark{.05f, .02f, .12f, .45f};
    Rect whole{area.X, area.Y, area.W, area.H + Side};
    if (Shadow > 0) {
        Rect below = whole.Translated({0, Shadow * .6f}).Inset(Shadow * .2f);
        coats.push_back({.Area = below, .R = r, .Colors = dark, .Soft = Shadow});
    }
    if (Side > 0) {
        constexpr float shaded = .8f;
        Color edge = Edge.Width > 0 ? Edge.Tint : Fill.Bottom;
        Color underside{edge.R * shaded, edge.G * shaded, edge.B * shaded, edge.A};
        coats.push_back({.Area = whole, .R = r, .Colors = underside});
    }

    Rect inside = area.Inset(std::max(0.f, Edge.Width - .6f));  // extends under the edge, so that no gap is visible
    float inner = std::max(0.f, r - Edge.Width);
    coats.push_back({.Area = inside, .R = inner, .Colors = Fill});
    if (Rays) coats.push_back({.Area = inside, .R = inner, .Colors = light.WithAlpha(.2f), .Rays = Rays});
    if (Gloss > 0) {
        constexpr float upperHalf = .46f;
        Rect shine = inside.Inset(Inner + 1);
        shine.H *= upperHalf;
        Gradient fading(light.WithAlpha(Gloss * 1.2f), light.WithAlpha(Gloss * .55f));
        coats.push_back({.Area = shine, .R = std::max(0.f, inner - Inner), .Colors = fading});
    }
    if (Inner > 0) {
        Gradient rim(light.WithAlpha(.62f), light.WithAlpha(.16f));
        coats.push_back({.Area = area.Inset(Edge.Width), .R = inner, .Colors = rim, .Ring = Inner * .75f});
    }
    if (Edge.Width > 0) coats.push_back({.Area = area, .R = r, .Colors = Edge.Tint, .Ring = Edge.Width});
    return coats;
}

namespace {
// A white layer in the smallest size that contains its corners. Drawing stretches only the middle.
struct Mask {
    ::AtlasRegion Patch;
    float Corner = 0, Margin = 0;  // in bitmap pixels: size of the unstretched corners, and their part outside of the layer
};

const Mask& MaskFor(float r, float ring, float soft, int rays = 0) {
    auto quarter = [](float f) { return int(std::round(f * 4)); };
    static std::map<std::array<int, 4>, Mask> masks;
    Mask& mask = masks[{quarter(r), quarter(ring), quarter(soft), rays}];
    if (Renderer::IsInAtlas(mask.Patch)) return mask;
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
    mask.Patch = Renderer::AddToAtlas(bitmap);
    return mask;
}

// Draws light rays that rotate slowly around the center.
void DrawRays(const FrameLayer& coat, Color tint) {
    constexpr double degreesASecond = 1.5;
    float turned = float(std::fmod(Time::RealNow() * degreesASecond, 360));
    Rect to = coat.Area.Inset(coat.R * .25f);  // inside the rounded corners
    auto corner = [&](float x, float y) {
        Vec from{x * to.W, y * to.H};
        Point onMask = Point{.5f, .5f} + (from / to.Size().Length()).Rotated(turned);
        return Renderer::Vertex{to.Center() + from, onMask, coat.Colors.Top * tint};
    };
    Renderer::Vertex corners[] = {corner(-.5f, -.5f), corner(.5f, -.5f), corner(.5f, .5f), corner(-.5f, .5f)};
    Renderer::DrawPolygon(MaskFor(0, 0, 0, coat.Rays).Patch, corners);
}

void DrawCoat(const FrameLayer& coat, float zoom, Color tint) {
    if (coat.Rays) return DrawRays(coat, tint);
    constexpr float largest = 450;  // pixels; a larger corner looks the same with this resolution
    float r = std::min({coat.R, coat.Area.W / 2, coat.Area.H / 2});
    zoom = std::min(zoom, largest / std::max(r, 1.f));
    const Mask& mask = MaskFor(r * zoom, coat.Ring * zoom, coat.Soft * zoom);
    if (!Renderer::IsInAtlas(mask.Patch)) return;
    Rect to = coat.Area.Inset(-mask.Margin / zoom);
    float side = mask.Patch.Area.W, on = mask.Corner / side;
    float corner = std::min({mask.Corner / zoom, to.W / 2, to.H / 2});
    // Nine-patch drawing: the borders of the nine parts on the screen and in the mask.
    float xs[] = {to.X, to.X + corner, to.MaxX() - corner, to.MaxX()};
    float ys[] = {to.Y, to.Y + corner, to.MaxY() - corner, to.MaxY()};
    float ons[] = {0, on, 1 - on, 1};
    auto colorAt = [&](float y) {
        float t = std::clamp((y - coat.Area.Y) / coat.Area.H, 0.f, 1.f);
        return Lerp(coat.Colors.Top, coat.Colors.Bottom, t) * tint;
    };
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            Rect piece{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
            bool isHollow = coat.Ring > 0 && row == 1 && column == 1;
            if (piece.IsEmpty() || isHollow) continue;
            Rect part{ons[column], ons[row], ons[column + 1] - ons[column], ons[row + 1] - ons[row]};
            Renderer::DrawImage(mask.Patch, piece, {colorAt(piece.Y), colorAt(piece.MaxY()), coat.Colors.Glow}, part);
        }
}
}  // namespace

void FrameStyle::Draw(const Rect& area, Color tint) const {
    if (!IsVisible() || area.IsEmpty() || !Renderer::IsAreaVisible(area.Inset(-Side - 2 * Shadow))) return;
    float zoom = Renderer::GetScreenTransform().GetScale();  // not that of a panel whose opening animation scales it
    for (auto& coat : GetLayers(area)) DrawCoat(coat, zoom, tint);
}
