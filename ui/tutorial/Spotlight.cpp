#include "ui/tutorial/Spotlight.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"

COMPONENT(Spotlight);

namespace {
constexpr float FadeDuration = .25f;
constexpr float MoveFraction = .2f;  // fraction of the remaining distance that the light moves in each step
// Distances in pixels: the initial margin of the light, the radius of its corners, the width of its soft border, and a
// distance beyond the edges of any screen.
constexpr float InitialMargin = 700, CornerRadius = 30, BorderWidth = 30, OffScreenDistance = 6000;

// A point on the border of the light, and the direction that leads out of the light.
struct Ray {
    Point From;
    Direction Out;
};

// Returns the border of a rectangle with rounded corners. The last ray is the same as the first.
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
    const float darknessChange = (target ? Time::Step : -Time::Step) / FadeDuration;
    darkness = std::clamp(darkness + darknessChange, 0.f, 1.f);
}

void Spotlight::MoveTowards(const Rect& targetArea) {
    const bool isInvisible = darkness == 0;
    const Rect previousArea = isInvisible ? targetArea.Inset(-InitialMargin) : litArea;
    litArea = Rect::FromCenter(Lerp(previousArea.Center(), targetArea.Center(), MoveFraction),
                               Lerp(previousArea.Size(), targetArea.Size(), MoveFraction));
}

void Spotlight::Draw(const Rect&, bool) {
    if (darkness == 0) return;
    Color dark = Dark.WithAlpha(Dark.A * darkness);
    std::vector<Ray> border = GetBorder(litArea.Translated(-Screen::Size() / 2));
    for (size_t i = 1; i < border.size(); i++) {
        DrawBand(border[i - 1], border[i], 0, BorderWidth, dark.WithAlpha(0), dark);
        DrawBand(border[i - 1], border[i], BorderWidth, OffScreenDistance, dark, dark);
    }
}
