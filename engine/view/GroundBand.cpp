// Stripes with straight edges, such as the markings of streets. Stripes can be horizontal or vertical. So all
// coordinates in this file are relative to a stripe: `along` is a position in its direction, and `across` a position at
// a right angle to it. Both are world units. Only Paint() and GetWorldPosition() know the direction.
#include "engine/view/GroundLayer.h"

namespace {
struct Interval {
    float Start, End;
};

// A thin line that runs along a stripe. Polygons are filled between two of these lines.
struct ColoredLine {
    float CenterOffset;  // distance from the center line of the stripe
    ::Color Color;
};

class BandPainter {
public:
    explicit BandPainter(const GroundTheme::Band& band)
        : band(band),
          stripes{.Spacing = band.Spacing, .Shift = band.Shift, .Bend = band.Bend, .IsHorizontal = band.IsHorizontal} {}

    void Paint(const Rect& area) const {
        const Interval horizontal{area.X, area.MaxX()}, vertical{area.Y, area.MaxY()};
        const Interval visibleAlong = band.IsHorizontal ? horizontal : vertical;
        const Interval visibleAcross = band.IsHorizontal ? vertical : horizontal;

        const float maxOffset = band.Bend + band.Width / 2 + band.FadeWidth;  // of a stripe from its straight center
        const int firstStripe = int(std::ceil((visibleAcross.Start - maxOffset - band.Shift) / band.Spacing));
        const int lastStripe = int(std::floor((visibleAcross.End + maxOffset - band.Shift) / band.Spacing));
        for (int stripe = firstStripe; stripe <= lastStripe; stripe++) PaintStripe(stripe, visibleAlong);
    }

private:
    Point GetWorldPosition(float along, float across) const {
        return band.IsHorizontal ? Point{along, across} : Point{across, along};
    }

    // Draws the visible dashes of a stripe. A continuous stripe consists of short dashes without gaps, so that it can
    // be curved.
    void PaintStripe(int stripe, const Interval& visibleAlong) const {
        constexpr float lengthInContinuousStripe = .5f;
        const bool isContinuous = band.DashAndGap.X <= 0;
        const float dashLength = isContinuous ? lengthInContinuousStripe : band.DashAndGap.X;
        const float gapLength = isContinuous ? 0 : band.DashAndGap.Y;
        const float dashInterval = dashLength + gapLength;
        const int firstDash = int(std::floor(visibleAlong.Start / dashInterval));
        for (int dash = firstDash; dash * dashInterval < visibleAlong.End; dash++) {
            const float start = dash * dashInterval;
            PaintDash(stripe, {start, start + dashLength});
        }
    }

    // Draws a dash and its fading edges.
    void PaintDash(int stripe, const Interval& dash) const {
        const float halfWidth = band.Width / 2;
        const Color transparent = band.Color.WithAlpha(0);
        const ColoredLine outerLeft{-halfWidth - band.FadeWidth, transparent}, innerLeft{-halfWidth, band.Color};
        const ColoredLine innerRight{halfWidth, band.Color}, outerRight{halfWidth + band.FadeWidth, transparent};
        FillBetween(stripe, dash, outerLeft, innerLeft);
        FillBetween(stripe, dash, innerLeft, innerRight);
        FillBetween(stripe, dash, innerRight, outerRight);
    }

    void FillBetween(int stripe, const Interval& dash, const ColoredLine& left, const ColoredLine& right) const {
        const Renderer::Vertex corners[] = {
            CreateVertex(stripe, dash.Start, left), CreateVertex(stripe, dash.Start, right),
            CreateVertex(stripe, dash.End, right), CreateVertex(stripe, dash.End, left)};
        Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
    }

    Renderer::Vertex CreateVertex(int stripe, float along, const ColoredLine& line) const {
        const float across = stripes.GetStripeCenter(stripe, along) + line.CenterOffset;
        return {GroundDrawing::ToPixel(GetWorldPosition(along, across)), {}, line.Color};
    }

    const GroundTheme::Band& band;
    const GroundShape stripes;  // has the same curves as a street with these values
};
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Band& band) { BandPainter(band).Paint(layer.Area); }
