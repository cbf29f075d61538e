#include "ui/tutorial/Spotlight.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"

COMPONENT(Spotlight);

namespace {
constexpr float FadeDuration = .25f;  // seconds
constexpr float MoveFraction = .2f;   // fraction of the remaining distance that the spotlight moves in each step
// Distances in pixels.
constexpr float InitialMargin = 700;       // how much larger than its target the spotlight is when it appears
constexpr float CornerRadius = 30;         // radius of the spotlight's rounded corners
constexpr float BorderWidth = 30;          // width of the spotlight's soft border
constexpr float OffScreenDistance = 6000;  // from the spotlight to a point beyond the edges of any screen

// A point on the border of the spotlight, and the direction that leads out of the spotlight.
struct Ray {
    Point From;
    Direction Out;
};

// Returns the border of a rectangle with rounded corners as rays that start on the border and point outwards. The last
// ray is the same as the first, so that the border is closed.
std::vector<Ray> GetBorder(const Rect& area) {
    constexpr int cornerCount = 4, raysPerCorner = 7;
    const Rect core = area.Inset(CornerRadius);
    const Point cornerCenters[cornerCount] = {
        {core.MaxX(), core.MaxY()}, {core.X, core.MaxY()}, {core.X, core.Y}, {core.MaxX(), core.Y}};
    std::vector<Ray> border;
    for (int corner = 0; corner < cornerCount; corner++) {
        for (int ray = 0; ray < raysPerCorner; ray++) {
            const float fractionOfCorner = float(ray) / (raysPerCorner - 1);
            const Direction out = Direction::FromDegrees(90 * (float(corner) + fractionOfCorner));
            border.push_back({.From = cornerCenters[corner] + out * CornerRadius, .Out = out});
        }
    }
    border.push_back(border.front());
    return border;
}

// Draws the area between two rays, from distance `near` to distance `far`.
void DrawBand(const Ray& first, const Ray& second, float near, float far, Color inside, Color outside) {
    constexpr Point textureCenter{.5f, .5f};
    const Renderer::Vertex corners[] = {{first.From + first.Out * near, textureCenter, inside},
                                        {first.From + first.Out * far, textureCenter, outside},
                                        {second.From + second.Out * far, textureCenter, outside},
                                        {second.From + second.Out * near, textureCenter, inside}};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
}
}  // namespace

void Spotlight::Update() {
    if (target) MoveTowards(*target);
    const float opacityChange = (target ? Time::Step : -Time::Step) / FadeDuration;
    overlayOpacity = std::clamp(overlayOpacity + opacityChange, 0.f, 1.f);
}

void Spotlight::MoveTowards(const Rect& targetArea) {
    const bool isInvisible = overlayOpacity == 0;
    const Rect previousArea = isInvisible ? targetArea.Expanded(InitialMargin) : highlightedArea;
    highlightedArea = Rect::FromCenter(Lerp(previousArea.Center(), targetArea.Center(), MoveFraction),
                                       Lerp(previousArea.Size(), targetArea.Size(), MoveFraction));
}

void Spotlight::Draw(const Rect&, bool) {
    if (overlayOpacity == 0) return;
    const Color dark = Dark.WithAlpha(Dark.A * overlayOpacity);
    const std::vector<Ray> border = GetBorder(highlightedArea.Translated(-Screen::Size() / 2));
    for (size_t i = 1; i < border.size(); i++) {
        DrawBand(border[i - 1], border[i], 0, BorderWidth, dark.WithAlpha(0), dark);
        DrawBand(border[i - 1], border[i], BorderWidth, OffScreenDistance, dark, dark);
    }
}
