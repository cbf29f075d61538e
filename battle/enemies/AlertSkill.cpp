// The strip on the ground that shows where an enemy will charge or shoot. It ends at walls, which also stop the
// attack.
#include "battle/enemies/AlertSkill.h"

#include <cmath>

#include "battle/enemies/DangerSign.h"
#include "battle/enemies/StripPolygon.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Layers.h"
#include "engine/view/Puppet.h"
#include "engine/world/Tween.h"

COMPONENT(AlertSkill);
COMPONENT(AlertBorder);

namespace {
constexpr Color red{1, .23f, .19f}, lightRed{1, .36f, .33f, .6f}, transparentRed{1, .2f, .16f, .5f}, white;
constexpr Color redOverEnemies{1, .18f, .18f, .38f};  // connects both sides of the border in a crowd
constexpr Color thinRed{1, .2f, .16f, .7f};           // of strips that are less urgent
constexpr float whiteWidth = .08f, redWidth = .07f;   // width of the lines around the strip, in units
constexpr float gapToTarget = .95f;                   // units; prevents borders from hiding the hero

Shape MakeStripShape(const Object& strip, float length) {
    return Shape::MakeBox(strip.ToWorld({length / 2, 0}), {length, strip.Scale.Y}, strip.Rotation);
}

// Returns a strip with a pointed end, which stops at walls.
Polygon MakeArrow(const Object& strip, float length) {
    const float halfWidth = strip.Scale.Y / 2;
    const float pointStart = std::max(0.f, length - halfWidth);
    Polygon arrow{{0, -halfWidth}, {pointStart, -halfWidth}, {length, 0}, {pointStart, halfWidth}, {0, halfWidth}};
    for (const Collider* wall : Physics::FindColliders(MakeStripShape(strip, length), LayerInt::Bound)) {
        const Rect wallBounds = wall->GetWorldShape().GetBounds();
        const Point closestPoint = strip.ToLocal(wallBounds.ClosestPoint(strip.WorldPosition()));
        const Vec startToWall{closestPoint.X, closestPoint.Y * strip.Scale.Y};
        arrow = CutAtLine(arrow, Point() + startToWall, startToWall);
    }
    return arrow;
}

// Returns a polygon whose width is a fraction `share` of the original width.
Polygon MakeNarrower(Polygon polygon, float share) {
    for (Point& corner : polygon) corner.Y *= share;
    return polygon;
}

// Draws a red line with a white line around it.
void DrawWarningOutline(const Object& strip, const Polygon& polygon, float startX) {
    DrawOutline(strip, polygon, whiteWidth, startX, white);
    DrawOutline(strip, Shrink(polygon, whiteWidth), redWidth, startX, red);
}

// Draws an arrowhead on the center line.
void DrawArrowhead(const Object& strip, float centerX, float length) {
    static const Picture arrowhead = Picture::FindOrUsePlaceholder("Part/Arrowhead");
    const Vec size{length, length / strip.Scale.Y};
    arrowhead.Draw(Rect::FromCenter({centerX * PixelsPerUnit, 0}, size * PixelsPerUnit));
}
}  // namespace

void AlertSkill::PointAtTargetOf(Enemy& newAttacker, Object& stripStart, float stripWidthFactor) {
    attacker = newAttacker;
    isAiming = true;
    start = stripStart;
    Owner().Scale.Y *= stripWidthFactor;
    filledShare = 0;
    Puppet* figure = newAttacker.GetFigure();
    const float figureScale = figure ? figure->Zoom * figure->Owner().WorldScale().Y / PixelsPerUnit : 0;
    attackerSize = figure ? figure->GetPreferredSize(0) * figureScale : Vec();
    UpdateWarningStrip();
}

void AlertSkill::LockAimDirection(float delay) {
    UpdateWarningStrip();
    isAiming = false;
    Animate(Owner(), {.Seconds = delay, .Curve = Ease::Linear}, [this](float progress) { filledShare = progress; });
}

Shape AlertSkill::GetWorldShape() const { return MakeStripShape(Owner(), attackLength); }

// Returns the distance from the start of the strip at which the strip leaves the attacker's picture.
float AlertSkill::GetLengthCoveredByAttacker() const {
    constexpr float minShare = .01f;  // avoids divisions by 0
    const Vec direction = Vec{1, 0}.Rotated(Owner().Rotation);
    const float lengthToSide = attackerSize.X / 2 / std::max(minShare, std::abs(direction.X));
    const float lengthToTop = attackerSize.Y / 2 / std::max(minShare, std::abs(direction.Y));
    constexpr float gap = .2f;  // as a fraction of the width of the strip
    return std::min(lengthToSide, lengthToTop) + gap * Owner().Scale.Y;
}

float AlertSkill::GetVisibleEnd() const {
    const float shortEnd = borderStart + MaxVisibleLength;
    const bool isWholeStripVisible = shortEnd >= attackLength;
    if (isWholeStripVisible) return attackLength;
    constexpr float minLength = 1.1f;  // units
    return std::clamp(targetDistance - gapToTarget, borderStart + minLength, shortEnd);
}

void AlertSkill::UpdateWarningStrip() {
    if (!isAiming || !attacker || !start) return;
    constexpr float lengthBeyondTarget = 40;
    const Point startPosition = start->WorldPosition();
    const Vec targetOffset = BattleRules::GetCurrent().GetPositionTargetedBy(*attacker) - startPosition;
    Owner().SetWorldPosition(startPosition);
    Owner().Rotation = targetOffset.AngleDegrees();
    targetDistance = targetOffset.Length();
    attackLength = targetDistance + lengthBeyondTarget;
    borderStart = GetLengthCoveredByAttacker();
}

bool AlertSkill::IsUrgent() const { return !attacker || !IsDangerSignHidden(*attacker); }

bool AlertSkill::IsShown() const { return IsUrgent() || (!isAiming && WillPassNearTarget()); }

bool AlertSkill::WillPassNearTarget() const {
    constexpr float maxGap = 1, longestCharge = 8.5f;  // units; only charges of ordinary enemies can be less urgent
    const Point target = Owner().ToLocal(BattleRules::GetCurrent().GetPositionTargetedBy(*attacker));
    const float distanceFromCenterLine = std::abs(target.Y) * Owner().Scale.Y;
    return target.X > 0 && target.X < longestCharge && distanceFromCenterLine < Owner().Scale.Y / 2 + maxGap;
}

void AlertSkill::Draw(const Rect&, bool) {
    if (!IsUrgent()) return;
    const Polygon arrow = MakeArrow(Owner(), GetVisibleEnd());
    DrawPolygon(Owner(), arrow, lightRed);
    DrawPolygon(Owner(), MakeNarrower(arrow, filledShare), transparentRed);
    DrawWarningOutline(Owner(), arrow, /*startX=*/0);
}

void AlertSkill::DrawBorder() const {
    if (!IsShown()) return;
    const Polygon arrow = MakeArrow(Owner(), GetVisibleEnd());
    const Polygon arrowBesideAttacker = CutAtLine(arrow, {borderStart, 0}, {-1, 0});
    if (!IsUrgent()) {
        constexpr float minShare = .12f, maxShare = .4f;  // of the strip's width
        DrawPolygon(Owner(), MakeNarrower(arrowBesideAttacker, Lerp(minShare, maxShare, filledShare)), thinRed);
        return;
    }
    DrawPolygon(Owner(), arrowBesideAttacker, redOverEnemies);
    DrawWarningOutline(Owner(), arrow, borderStart);
    DrawArrowheads(std::ranges::max(arrow, {}, &Point::X).X);
}

// Draws arrowheads at equal distances, except for those that would hide the target.
void AlertSkill::DrawArrowheads(float end) const {
    constexpr float maxLength = .75f, relativeLength = .55f;  // units, fraction of the strip's width
    constexpr float interval = 2.6f, minDistanceToTarget = 1.7f;
    const float length = std::min(maxLength, relativeLength * Owner().Scale.Y);
    for (float x = borderStart + length; x < end - length; x += interval) {
        const bool hidesTarget = std::abs(x - targetDistance) < minDistanceToTarget;
        if (!hidesTarget) DrawArrowhead(Owner(), x, length);
    }
}

void AlertBorder::Draw(const Rect&, bool) { Owner().Parent()->GetComponent<AlertSkill>()->DrawBorder(); }
