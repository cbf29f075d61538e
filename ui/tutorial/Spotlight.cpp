// Darkens the whole screen except for one rectangle with rounded corners. The bright area moves smoothly to its
// target.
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
struct BorderPoint {
    Point Position;
    Direction Outwards;
};

// Adds a rounded corner to the border. The first corner starts at 0 degrees, each further corner 90 degrees later.
void AddCorner(std::vector<BorderPoint>& border, int cornerIndex, Point center) {
    constexpr int pointCount = 7;
    for (int i = 0; i < pointCount; i++) {
        const float fractionOfCorner = float(i) / (pointCount - 1);
        const Direction outwards = Direction::FromDegrees(90 * (float(cornerIndex) + fractionOfCorner));
        border.push_back({.Position = center + outwards * CornerRadius, .Outwards = outwards});
    }
}

// Returns the border of a rectangle with rounded corners. The last point is the same as the first, so that the border
// is closed.
std::vector<BorderPoint> GetRoundedBorder(const Rect& area) {
    const Rect cornerCenters = area.Inset(CornerRadius);
    const float left = cornerCenters.X, right = cornerCenters.MaxX();
    const float top = cornerCenters.Y, bottom = cornerCenters.MaxY();
    const Point clockwiseCorners[] = {{right, bottom}, {left, bottom}, {left, top}, {right, top}};
    std::vector<BorderPoint> border;
    for (int corner = 0; corner < int(std::size(clockwiseCorners)); corner++)
        AddCorner(border, corner, clockwiseCorners[corner]);
    border.push_back(border.front());
    return border;
}

// Draws the area beside a part of the border, from distance `near` to distance `far`.
void DrawBand(const BorderPoint& start, const BorderPoint& end, float near, float far, Color inside, Color outside) {
    constexpr Point textureCenter{.5f, .5f};
    const Renderer::Vertex corners[] = {{start.Position + start.Outwards * near, textureCenter, inside},
                                        {start.Position + start.Outwards * far, textureCenter, outside},
                                        {end.Position + end.Outwards * far, textureCenter, outside},
                                        {end.Position + end.Outwards * near, textureCenter, inside}};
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
    const std::vector<BorderPoint> border = GetRoundedBorder(highlightedArea.Translated(-Screen::Size() / 2));
    for (size_t i = 1; i < border.size(); i++) {
        DrawBand(border[i - 1], border[i], 0, BorderWidth, dark.WithAlpha(0), dark);
        DrawBand(border[i - 1], border[i], BorderWidth, OffScreenDistance, dark, dark);
    }
}
