// Stripes with straight edges, such as the markings of streets
#include <utility>

#include "engine/view/GroundLayer.h"

namespace {
// A range of positions in world units.
struct Interval {
    float Start, End;
};
struct DashPattern {
    float DashLength, GapLength;
};
// A piece of a stripe. `Start` and `End` are positions along the stripe.
struct Dash {
    const GroundTheme::Band& Band;
    int StripeIndex;
    float Start, End;
};
// A thin line that runs along a stripe. Polygons are filled between two of these lines.
struct ColoredLine {
    float CenterOffset;  // distance from the center line of the stripe
    ::Color Color;
};

// Creates a corner of a polygon. The corner is on `line`, which runs along a stripe. `along` is the position in the
// direction of the stripe.
Renderer::Vertex CreateDashVertex(const Dash& dash, float along, const ColoredLine& line) {
    const GroundTheme::Band& band = dash.Band;
    const float center =
        GroundShape{.Apart = band.Apart, .Shift = band.Shift, .Bend = band.Bend, .Across = band.Across}.GetStripeCenter(
            dash.StripeIndex, along);
    const float across = center + line.CenterOffset;
    const Point position = band.Across ? Point{along, across} : Point{across, along};
    return {GroundLayer::ToPixel(position), {}, line.Color};
}

// Fills the part of a dash between two lines. Both lines run along the stripe.
void FillBetween(const Dash& dash, const ColoredLine& left, const ColoredLine& right) {
    const Renderer::Vertex corners[] = {
        CreateDashVertex(dash, dash.Start, left), CreateDashVertex(dash, dash.Start, right),
        CreateDashVertex(dash, dash.End, right), CreateDashVertex(dash, dash.End, left)};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
}

// Draws a dash and its fading edges.
void PaintDash(const Dash& dash) {
    const GroundTheme::Band& band = dash.Band;
    const float halfWidth = band.Width / 2;
    const Color transparent = band.Color.WithAlpha(0);
    const ColoredLine outerLeft{-halfWidth - band.Soft, transparent}, innerLeft{-halfWidth, band.Color};
    const ColoredLine innerRight{halfWidth, band.Color}, outerRight{halfWidth + band.Soft, transparent};
    FillBetween(dash, outerLeft, innerLeft);
    FillBetween(dash, innerLeft, innerRight);
    FillBetween(dash, innerRight, outerRight);
}

// Returns short dashes without gaps for a continuous stripe, so that the stripe can be curved.
DashPattern GetDashPattern(const GroundTheme::Band& band) {
    const bool isContinuous = band.Dash.X <= 0;
    if (isContinuous) return {.DashLength = .5f, .GapLength = 0};
    return {.DashLength = band.Dash.X, .GapLength = band.Dash.Y};
}

void PaintStripe(const GroundTheme::Band& band, int stripeIndex, const Interval& visibleAlongStripe) {
    const auto [dashLength, gapLength] = GetDashPattern(band);
    const float dashInterval = dashLength + gapLength;
    const int firstDash = int(std::floor(visibleAlongStripe.Start / dashInterval));
    for (int dash = firstDash; dash * dashInterval < visibleAlongStripe.End; dash++) {
        const float start = dash * dashInterval;
        PaintDash({band, stripeIndex, start, start + dashLength});
    }
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Band& band) {
    Interval visibleAcrossStripes{layer.Area.X, layer.Area.MaxX()};
    Interval visibleAlongStripes{layer.Area.Y, layer.Area.MaxY()};
    const bool isHorizontal = band.Across;
    if (isHorizontal) std::swap(visibleAcrossStripes, visibleAlongStripes);

    const float maxStripeOffset = band.Bend + band.Width / 2 + band.Soft;
    const float start = visibleAcrossStripes.Start - maxStripeOffset - band.Shift;
    const float end = visibleAcrossStripes.End + maxStripeOffset - band.Shift;
    const int firstStripe = int(std::ceil(start / band.Apart));
    const int lastStripe = int(std::floor(end / band.Apart));
    for (int stripe = firstStripe; stripe <= lastStripe; stripe++) PaintStripe(band, stripe, visibleAlongStripes);
}
