#include "engine/pictures/FrameStyle.h"

#include <cmath>
#include <map>

#include "engine/base/Time.h"
#include "engine/pictures/Bitmap.h"

bool FromText(std::string_view text, Ink& to) {
    size_t comma = text.find(',');
    Ink read;
    if (!FromText(text.substr(0, comma), read.Top)) return false;
    read.Bottom = read.Top;
    if (comma != text.npos && !FromText(text.substr(comma + 1), read.Bottom)) return false;
    to = read;
    return true;
}
std::string ToText(const Ink& ink) { return ToText(ink.Top) + "," + ToText(ink.Bottom); }

bool FromText(std::string_view text, Edge& to) {
    size_t comma = text.find(',');
    Edge read;
    if (!ReadValue(Value(std::string(text.substr(0, comma))), read.Width)) return false;
    if (comma != text.npos && !FromText(text.substr(comma + 1), read.Tint)) return false;
    to = read;
    return true;
}
std::string ToText(const Edge& edge) { return WriteValue(edge.Width).ToText() + "," + ToText(edge.Tint); }

// How much of a place lies on one of so many rays from the middle. They fade on their way, and end at `reach`.
static float RayAt(Vec from, int rays, float reach) {
    float turns = from.Degrees() / 360 * rays, length = from.Length();
    float wave = std::fabs(turns - std::floor(turns) - .5f) * 2 - .5f;  // above 0 inside a ray
    float apart = length * 6.28f / rays;                                // of two rays, at that place
    return std::clamp(.5f + wave * apart * .3f, 0.f, 1.f) * std::max(0.f, 1 - length / reach);
}

void Paint(Bitmap& onto, const Coat& coat, float zoom, Point origin) {
    Vec half = coat.Area.Size() * (zoom / 2);
    Point center = origin + coat.Area.Center().FromOrigin() * zoom;
    float r = std::min({coat.R * zoom, half.X, half.Y}), ring = coat.Ring * zoom, soft = coat.Soft * zoom;
    Pixel top = ToPixel(coat.Colors.Top), bottom = ToPixel(coat.Colors.Bottom);

    float margin = soft + 1;
    int left = std::max(0, int(center.X - half.X - margin)),
        right = std::min(onto.W, int(center.X + half.X + margin) + 1);
    int first = std::max(0, int(center.Y - half.Y - margin)),
        last = std::min(onto.H, int(center.Y + half.Y + margin) + 1);
    for (int y = first; y < last; y++) {
        float down = std::clamp((y + .5f - center.Y) / half.Y * .5f + .5f, 0.f, 1.f);
        Pixel color = top + (bottom - top) * down;
        for (int x = left; x < right; x++) {
            Vec from = Point{x + .5f, y + .5f} - center;
            Vec past = {std::fabs(from.X) - half.X + r, std::fabs(from.Y) - half.Y + r};
            float away = Vec{std::max(past.X, 0.f), std::max(past.Y, 0.f)}.Length() +
                         std::min(std::max(past.X, past.Y), 0.f) - r;
            float cover = std::clamp(.5f - away, 0.f, 1.f);
            if (soft > 0) cover = Softly(std::clamp(.5f - away / (2 * soft), 0.f, 1.f));
            if (ring > 0) cover *= std::clamp(.5f + away + ring, 0.f, 1.f);
            if (coat.Rays) cover *= RayAt(from, coat.Rays, half.Length());
            Pixel& under = onto.At(x, y);
            under = color * cover + under * (1 - color.a * cover);
        }
    }
}

std::vector<Coat> FrameStyle::Coats(const Rect& area) const {
    std::vector<Coat> coats;
    float r = Radius(area);
    Color light{1, 1, 1}, edge = Edge.Width > 0 ? Edge.Tint : Fill.Bottom;
    Rect whole{area.X, area.Y, area.W, area.H + Side};
    if (Shadow > 0)
        coats.push_back(
            {whole.Moved({0, Shadow * .6f}).Inset(Shadow * .2f), r, Color{.05f, .02f, .12f, .45f}, 0, Shadow});
    if (Side > 0) coats.push_back({whole, r, Color{edge.R * .8f, edge.G * .8f, edge.B * .8f, edge.A}});

    Rect inside = area.Inset(std::max(0.f, Edge.Width - .6f));  // lies under the edge, so that nothing shines through
    float inner = std::max(0.f, r - Edge.Width);
    coats.push_back({inside, inner, Fill});
    if (Rays) coats.push_back({inside, inner, light.WithAlpha(.2f), 0, 0, Rays});
    if (Gloss > 0) {
        Rect shine = inside.Inset(Inner + 1);
        shine.H *= .46f;
        coats.push_back(
            {shine, std::max(0.f, inner - Inner), Ink(light.WithAlpha(Gloss * 1.2f), light.WithAlpha(Gloss * .55f))});
    }
    if (Inner > 0) {
        Ink rim(light.WithAlpha(.62f), light.WithAlpha(.16f));
        coats.push_back({area.Inset(Edge.Width), inner, rim, Inner * .75f});
    }
    if (Edge.Width > 0) coats.push_back({area, r, Edge.Tint, Edge.Width});
    return coats;
}

namespace {
// A coat in white, as small as its corners allow. The middle is stretched when it is drawn.
struct Mask {
    ::Patch Patch;
    float Corner = 0, Margin = 0;  // in pixels of the bitmap: what is never stretched, and how much of it is outside
};

const Mask& MaskFor(float r, float ring, float soft, int rays = 0) {
    auto quarter = [](float f) { return int(std::round(f * 4)); };
    static std::map<std::array<int, 4>, Mask> masks;
    Mask& mask = masks[{quarter(r), quarter(ring), quarter(soft), rays}];
    if (Draw::Has(mask.Patch)) return mask;
    mask.Margin = std::ceil(soft) + 1;
    mask.Corner = mask.Margin + std::ceil(std::max(r, ring) + soft) + 1;
    if (rays) mask = {{}, 0, 0};
    int side = rays ? 768 : int(mask.Corner) * 2 + 2;
    Bitmap bitmap(side, side);
    Paint(bitmap, {Rect{0, 0, float(side), float(side)}.Inset(mask.Margin), r, Color{}, ring, soft, rays}, 1, {});
    mask.Patch = Draw::Keep(bitmap);
    return mask;
}

// Rays turn slowly around their middle.
void DrawRays(const Coat& coat, Color tint) {
    Rect to = coat.Area.Inset(coat.R * .25f);
    auto corner = [&](float x, float y) {
        Vec from = Vec{x * to.W, y * to.H} / to.Size().Length();
        return Draw::Corner{to.Center() + Vec{x * to.W, y * to.H},
                            Point{.5f, .5f} + from.Turned(std::fmod(Time::Real() * 1.5, 360)), coat.Colors.Top * tint};
    };
    Draw::Corner corners[] = {corner(-.5f, -.5f), corner(.5f, -.5f), corner(.5f, .5f), corner(-.5f, .5f)};
    Draw::Polygon(MaskFor(0, 0, 0, coat.Rays).Patch, corners);
}

void DrawCoat(const Coat& coat, float zoom, Color tint) {
    if (coat.Rays) return DrawRays(coat, tint);
    constexpr float largest = 450;  // pixels of a corner: a hill's wide curve looks the same with fewer
    float r = std::min({coat.R, coat.Area.W / 2, coat.Area.H / 2});
    zoom = std::min(zoom, largest / std::max(r, 1.f));
    const Mask& mask = MaskFor(r * zoom, coat.Ring * zoom, coat.Soft * zoom);
    if (!Draw::Has(mask.Patch)) return;
    Rect to = coat.Area.Inset(-mask.Margin / zoom);
    float side = mask.Patch.Part.W, on = mask.Corner / side;
    float corner = std::min({mask.Corner / zoom, to.W / 2, to.H / 2});
    float xs[] = {to.X, to.X + corner, to.Right() - corner, to.Right()};
    float ys[] = {to.Y, to.Y + corner, to.Bottom() - corner, to.Bottom()}, ons[] = {0, on, 1 - on, 1};
    auto colorAt = [&](float y) {
        float t = std::clamp((y - coat.Area.Y) / coat.Area.H, 0.f, 1.f);
        return Lerp(coat.Colors.Top, coat.Colors.Bottom, t) * tint;
    };
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            Rect piece{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
            if (piece.IsEmpty() || (coat.Ring > 0 && row == 1 && column == 1)) continue;
            Rect part{ons[column], ons[row], ons[column + 1] - ons[column], ons[row + 1] - ons[row]};
            Draw::Image(mask.Patch, piece, {colorAt(piece.Y), colorAt(piece.Bottom()), coat.Colors.Glow}, part);
        }
}
}  // namespace

void FrameStyle::Draw(const Rect& area, Color tint) const {
    if (!IsVisible() || area.IsEmpty() || !Draw::Sees(area.Inset(-Side - 2 * Shadow))) return;
    float zoom = Draw::ScreenSpace().Zoom();  // and not that of a panel that just pops in
    for (auto& coat : Coats(area)) DrawCoat(coat, zoom, tint);
}
