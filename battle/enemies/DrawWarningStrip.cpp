// Draws a warning strip in two layers:
// - Draw(), below all enemies: a pale red arrow with a border. A strong red runs from the attacker to the target, and
//   arrives when the attack starts.
// - DrawAboveEnemies(): the border again, a veil, and arrowheads, so that the strip stays visible in a crowd. This
//   layer leaves out the attacker's picture.
//
// If many enemies attack at once, less urgent strips are only an arrowhead beside the target.
#include "battle/enemies/WarningStrip.h"

namespace {
constexpr Color white;
constexpr Color paleRed{1, .5f, .46f, .55f}, fillingRed{1, .14f, .12f, .7f};
constexpr Color veilRed{1, .3f, .26f, .22f}, fillingVeilRed{1, .1f, .08f, .4f};

// Draws a red line with a white line around it, except for the part before `startX`.
void DrawWarningOutline(const Object& strip, const Polygon& arrow, float startX) {
    constexpr Color borderRed{1, .23f, .19f};
    constexpr float whiteWidth = .1f, redWidth = .07f;  // units
    DrawOutline(strip, arrow, whiteWidth, startX, white);
    DrawOutline(strip, Shrink(arrow, whiteWidth), redWidth, startX, borderRed);
}

// Draws an arrowhead on the center line.
void DrawArrowhead(const Object& strip, const Picture& arrowhead, float centerX, float length) {
    const Vec size{length, length / strip.Scale.Y};  // the strip's object is scaled by the width of the strip
    arrowhead.Draw(Rect::FromCenter({centerX * PixelsPerUnit, 0}, size * PixelsPerUnit));
}
}  // namespace

void WarningStrip::Draw(const Rect&, bool) {
    if (!IsUrgent()) return;
    const Polygon arrow = GetVisibleArrow(), filledPart = GetFilledPart(arrow);
    DrawPolygon(Owner(), arrow, paleRed);
    DrawPolygon(Owner(), filledPart, fillingRed);
    // The veils of the upper layer begin beyond the attacker. Without these two, they would have a visible edge.
    DrawPolygon(Owner(), GetPartAtAttacker(arrow), veilRed);
    DrawPolygon(Owner(), GetPartAtAttacker(filledPart), fillingVeilRed);
    DrawWarningOutline(Owner(), arrow, /*startX=*/0);
}

void WarningStrip::DrawAboveEnemies() const {
    if (IsUrgent()) DrawUrgentBorder();
    else if (IsAmongLessUrgent()) DrawArrowheadAtTarget();
}

void WarningStrip::DrawUrgentBorder() const {
    const Polygon arrow = GetVisibleArrow();
    DrawPolygon(Owner(), GetPartBeyondAttacker(arrow), veilRed);
    DrawPolygon(Owner(), GetPartBeyondAttacker(GetFilledPart(arrow)), fillingVeilRed);
    DrawWarningOutline(Owner(), arrow, borderStart);
    DrawArrowheads(std::ranges::max(arrow, {}, &Point::X).X);
}

float WarningStrip::GetFillingEnd() const {
    constexpr float minLength = 6;  // units; for targets beside a large attacker
    const float finalEnd = std::min(GetVisibleEnd(), std::max(targetDistance, borderStart + minLength));
    return Lerp(borderStart, finalEnd, filledShare);
}

Polygon WarningStrip::GetFilledPart(const Polygon& arrow) const {
    return CutAtLine(arrow, {GetFillingEnd(), 0}, /*outwards=*/{1, 0});
}

Polygon WarningStrip::GetPartAtAttacker(const Polygon& arrow) const {
    return CutAtLine(arrow, {borderStart, 0}, /*outwards=*/{1, 0});
}

Polygon WarningStrip::GetPartBeyondAttacker(const Polygon& arrow) const {
    return CutAtLine(arrow, {borderStart, 0}, /*outwards=*/{-1, 0});
}

// Draws arrowheads at equal distances, except for those that would hide the target.
void WarningStrip::DrawArrowheads(float end) const {
    static const Picture arrowhead = Picture::FindOrUsePlaceholder("Part/Arrowhead");
    constexpr float maxLength = .75f, relativeLength = .55f;  // units, fraction of the strip's width
    constexpr float interval = 2.6f, minDistanceToTarget = 1.7f;
    const float length = std::min(maxLength, relativeLength * GetWidth());
    for (float x = borderStart + length; x < end - length; x += interval) {
        const bool hidesTarget = std::abs(x - targetDistance) < minDistanceToTarget;
        if (!hidesTarget) DrawArrowhead(Owner(), arrowhead, x, length);
    }
}

void WarningStrip::DrawArrowheadAtTarget() const {
    static const Picture arrowhead = Picture::FindOrUsePlaceholder("Part/RedArrowhead");
    constexpr float length = .7f, distanceToTarget = 2.9f;  // units
    const float closestX = borderStart + length / 2;        // beside the attacker
    DrawArrowhead(Owner(), arrowhead, std::max(closestX, targetDistance - distanceToTarget), length);
}

// A child of the strip with this component is drawn above all enemies.
void AlertBorder::Draw(const Rect&, bool) { Owner().Parent()->GetComponent<WarningStrip>()->DrawAboveEnemies(); }
COMPONENT(AlertBorder);
