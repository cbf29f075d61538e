#include "ui/tutorial/Spotlight.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"

COMPONENT(Spotlight)

namespace {
constexpr float FadeSeconds = .25f;
constexpr float Glide = .2f;  // of the way that is left, in each step
// In pixels: how wide the light is when it begins to close in, its corners, its soft border, and beyond any screen.
constexpr float Wide = 700, Radius = 30, Soft = 30, Far = 6000;

// A point of the light's border, and the way out from there.
struct Ray {
    Point From;
    Direction Out;
};

// Once around a rectangle with round corners, and back at the first.
std::vector<Ray> BorderOf(const Rect& area) {
    constexpr int raysPerCorner = 7;
    Rect core = area.Inset(Radius);
    const Point corners[] = {
        {core.MaxX(), core.MaxY()}, {core.X, core.MaxY()}, core.MinCorner(), {core.MaxX(), core.Y}};
    std::vector<Ray> border;
    for (int corner = 0; corner < 4; corner++)
        for (int ray = 0; ray < raysPerCorner; ray++) {
            auto out = Direction::FromDegrees(90 * (float(corner) + float(ray) / (raysPerCorner - 1)));
            border.push_back({corners[corner] + out * Radius, out});
        }
    border.push_back(border.front());
    return border;
}

// What lies between two rays, from one distance to another.
void DrawBand(const Ray& a, const Ray& b, float near, float far, Color inside, Color outside) {
    constexpr Point middle{.5f, .5f};
    const Renderer::Vertex corners[] = {{a.From + a.Out * near, middle, inside},
                                        {a.From + a.Out * far, middle, outside},
                                        {b.From + b.Out * far, middle, outside},
                                        {b.From + b.Out * near, middle, inside}};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
}
}  // namespace

void Spotlight::Update() {
    if (target && darkness == 0) litArea = target->Inset(-Wide);
    if (target)
        litArea = Rect::FromCenter(Lerp(litArea.Center(), target->Center(), Glide),
                                   Lerp(litArea.Size(), target->Size(), Glide));
    darkness = std::clamp(darkness + (target ? Time::Step : -Time::Step) / FadeSeconds, 0.f, 1.f);
}

void Spotlight::Draw(const Rect&, bool) {
    if (darkness == 0) return;
    Color dark = Dark.WithAlpha(Dark.A * darkness);
    std::vector<Ray> border = BorderOf(litArea.Translated(-Screen::Size() / 2));
    for (size_t i = 1; i < border.size(); i++) {
        DrawBand(border[i - 1], border[i], 0, Soft, dark.WithAlpha(0), dark);
        DrawBand(border[i - 1], border[i], Soft, Far, dark, dark);
    }
}
