// Draws a warning strip in two layers:
// - Draw(), below all enemies: a pale red arrow with a border. A darker arrow inside grows until the attack starts.
// - DrawAboveEnemies(): the border again, a veil, and arrowheads, so that the strip stays visible in a crowd. This
//   layer leaves out the attacker's picture.
//
// If many enemies attack at once, less urgent strips are narrower and paler, and only in the upper layer.
#include "battle/enemies/WarningStrip.h"

namespace {
constexpr Color white;
constexpr Color paleRed{1, .36f, .33f, .6f}, fillingRed{1, .2f, .16f, .5f}, veilRed{1, .18f, .18f, .38f};

// Returns a polygon whose width is a fraction `share` of the original width.
Polygon MakeNarrower(Polygon polygon, float share) {
    for (Point& corner : polygon) corner.Y *= share;
    return polygon;
}

// Draws a red line with a white line around it, except for the part before `startX`.
void DrawWarningOutline(const Object& strip, const Polygon& arrow, float startX) {
    constexpr Color borderRed{1, .23f, .19f};
    constexpr float whiteWidth = .08f, redWidth = .07f;  // units
    DrawOutline(strip, arrow, whiteWidth, startX, white);
    DrawOutline(strip, Shrink(arrow, whiteWidth), redWidth, startX, borderRed);
}

// Draws an arrowhead on the center line.
void DrawArrowhead(const Object& strip, float centerX, float length) {
    static const Picture arrowhead = Picture::FindOrUsePlaceholder("Part/Arrowhead");
    const Vec size{length, length / strip.Scale.Y};  // the strip's object is scaled by the width of the strip
    arrowhead.Draw(Rect::FromCenter({centerX * PixelsPerUnit, 0}, size * PixelsPerUnit));
}
}  // namespace

void WarningStrip::Draw(const Rect&, bool) {
    if (!IsUrgent()) return;
    const Polygon arrow = GetVisibleArrow();
    DrawPolygon(Owner(), arrow, paleRed);
    DrawPolygon(Owner(), MakeNarrower(arrow, filledShare), fillingRed);
    DrawWarningOutline(Owner(), arrow, /*startX=*/0);
}

void WarningStrip::DrawAboveEnemies() const {
    if (IsUrgent()) DrawUrgentBorder();
    else if (IsAmongLessUrgent()) DrawNarrowArrow();
}

void WarningStrip::DrawUrgentBorder() const {
    const Polygon arrow = GetVisibleArrow();
    DrawPolygon(Owner(), GetPartBeyondAttacker(arrow), veilRed);
    DrawWarningOutline(Owner(), arrow, borderStart);
    const float end = std::ranges::max(arrow, {}, &Point::X).X;
    DrawArrowheads(borderStart, end, GetWidth());
}

// Both ends of the arrow are pointed. Like a wide arrow, it fills up until the attack starts.
void WarningStrip::DrawNarrowArrow() const {
    constexpr float widthShare = .52f, lineWidth = .04f;  // of the strip's width, in units
    constexpr float bluntness = .5f;                      // of the end at the attacker
    constexpr float gapToArrowhead = .6f;                 // units
    constexpr Color veil{1, .42f, .38f, .36f}, filling{1, .25f, .2f, .42f};
    Polygon arrow = MakeNarrower(GetVisibleArrow(), widthShare);
    for (float side : {-bluntness, bluntness}) arrow = CutAtLine(arrow, {borderStart, 0}, /*outwards=*/{-1, side});
    if (arrow.empty()) return;
    DrawPolygon(Owner(), arrow, veil);
    DrawPolygon(Owner(), MakeNarrower(arrow, filledShare), filling);
    DrawOutline(Owner(), arrow, lineWidth, /*startX=*/0, white);
    DrawArrowheads(borderStart + gapToArrowhead, std::ranges::max(arrow, {}, &Point::X).X, GetWidth() * widthShare);
}

Polygon WarningStrip::GetPartBeyondAttacker(const Polygon& arrow) const {
    return CutAtLine(arrow, {borderStart, 0}, /*outwards=*/{-1, 0});
}

// Draws arrowheads at equal distances, except for those that would hide the target.
void WarningStrip::DrawArrowheads(float startX, float end, float arrowWidth) const {
    constexpr float maxLength = .75f, relativeLength = .55f;  // units, fraction of the arrow's width
    constexpr float interval = 2.6f, minDistanceToTarget = 1.7f;
    const float length = std::min(maxLength, relativeLength * arrowWidth);
    for (float x = startX + length; x < end - length; x += interval) {
        const bool hidesTarget = std::abs(x - targetDistance) < minDistanceToTarget;
        if (!hidesTarget) DrawArrowhead(Owner(), x, length);
    }
}

// A child of the strip with this component is drawn above all enemies.
void AlertBorder::Draw(const Rect&, bool) { Owner().Parent()->GetComponent<WarningStrip>()->DrawAboveEnemies(); }
COMPONENT(AlertBorder);
