// The strip on the ground that shows where an enemy will charge or shoot. It ends at walls, which also stop the
// attack.
#include "battle/enemies/AlertSkill.h"

#include <cmath>

#include "battle/enemies/DangerSign.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Layers.h"
#include "engine/view/Puppet.h"
#include "engine/world/Tween.h"

COMPONENT(AlertSkill);
COMPONENT(AlertBorder);

namespace {
constexpr Color red{1, .1f, .05f}, white;
constexpr float redWidth = .09f, whiteWidth = .05f;  // width of the lines along the border, in units
constexpr float arrowheadLength = .95f;              // units

// Removes the part of a convex polygon that is behind a wall. `outwards` points from the field to the wall.
std::vector<Point> CutAtWall(const std::vector<Point>& polygon, Point wall, Vec outwards) {
    auto getDistanceBehindWall = [&](Point point) { return Dot(point - wall, outwards); };
    std::vector<Point> remaining;
    for (size_t i = 0; i < polygon.size(); i++) {
        const Point corner = polygon[i], nextCorner = polygon[(i + 1) % polygon.size()];
        const float distance = getDistanceBehindWall(corner), nextDistance = getDistanceBehindWall(nextCorner);
        if (distance <= 0) remaining.push_back(corner);
        const bool crossesWall = (distance <= 0) != (nextDistance <= 0);
        if (crossesWall) remaining.push_back(Lerp(corner, nextCorner, distance / (distance - nextDistance)));
    }
    return remaining;
}

Shape MakeStripShape(const Object& strip, float length) {
    return Shape::MakeBox(strip.ToWorld({length / 2, 0}), {length, strip.Scale.Y}, strip.Rotation);
}

// Draws shapes on a strip, except for their parts behind walls. In all positions, X is the distance from the start of
// the strip, and Y the distance from its center line, both in units.
class StripPainter {
public:
    StripPainter(const Object& paintedStrip, float paintedLength) : strip(paintedStrip) {
        for (const Collider* wall : Physics::FindColliders(MakeStripShape(strip, paintedLength), LayerInt::Bound))
            walls.push_back(wall->GetWorldShape().GetBounds().ClosestPoint(strip.WorldPosition()));
    }

    // Draws a rectangle in the middle of the strip.
    void DrawRectangle(Range along, float width, Color color) const {
        DrawRectangle(along, {-width / 2, width / 2}, color);
    }
    // Draws a line along each side of the strip, at some distance from its edge.
    void DrawSideLines(Range along, float distanceFromEdge, float lineWidth, Color color) const {
        const float outerY = strip.Scale.Y / 2 - distanceFromEdge;
        for (float side : {-1.f, 1.f}) DrawRectangle(along, {side * outerY, side * (outerY - lineWidth)}, color);
    }
    // Colors the strip, and the middle of it once more. `filledShare` is the relative width of the middle.
    void DrawFilling(Range along, float filledShare) const {
        constexpr Color transparentRed{1, .1f, .07f, .35f};
        DrawRectangle(along, strip.Scale.Y, transparentRed);
        DrawRectangle(along, strip.Scale.Y * filledShare, transparentRed);
    }
    void DrawPolygon(std::vector<Point> corners, Color color) const {
        for (Point& corner : corners) corner = strip.ToWorld({corner.X, corner.Y / strip.Scale.Y});
        for (Point wall : walls) corners = CutAtWall(corners, wall, wall - strip.WorldPosition());
        std::vector<Renderer::Vertex> vertices;
        for (Point corner : corners) {
            const Point local = strip.ToLocal(corner);
            vertices.push_back({.Position = {local.X * PixelsPerUnit, -local.Y * PixelsPerUnit}, .Tint = color});
        }
        if (!vertices.empty()) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
    }

private:
    void DrawRectangle(Range along, Range across, Color color) const {
        DrawPolygon(
            {{along.From, across.From}, {along.To, across.From}, {along.To, across.To}, {along.From, across.To}},
            color);
    }

    const Object& strip;
    std::vector<Point> walls;  // the point of each wall that is closest to the start of the strip
};

// Draws a red arrowhead with a white border. Its back has a notch, so that its direction is clear.
void DrawArrowhead(const StripPainter& painter, float backX) {
    constexpr float halfWidth = .48f, notchDepth = .28f;  // units
    constexpr float centerX = .4f * arrowheadLength;
    constexpr float scaleWithBorder = 1.32f;
    auto draw = [&](float scale, Color color) {
        auto getX = [&](float distanceFromBack) { return backX + centerX + (distanceFromBack - centerX) * scale; };
        for (float side : {-1.f, 1.f})
            painter.DrawPolygon(
                {{getX(0), side * halfWidth * scale}, {getX(arrowheadLength), 0}, {getX(notchDepth), 0}}, color);
    };
    draw(scaleWithBorder, white);
    draw(1, red);
}
}  // namespace

void AlertSkill::PointAtTargetOf(Enemy& newAttacker, Object& stripStart, float stripWidthFactor) {
    attacker = newAttacker;
    isAiming = true;
    start = stripStart;
    Owner().Scale.Y *= stripWidthFactor;
    filledShare = 0;
    Puppet* figure = newAttacker.sa;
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
    return std::min(lengthToSide, lengthToTop) + Owner().Scale.Y / 2;
}

float AlertSkill::GetVisibleEnd() const {
    const float arrowEnd = borderStart + MaxVisibleLength;
    const bool isWholeStripVisible = arrowEnd >= attackLength;
    if (isWholeStripVisible) return attackLength;
    constexpr float gapToTarget = 1.15f;  // units; prevents arrows from hiding the hero
    return std::min(arrowEnd, std::max(arrowheadLength, targetDistance - gapToTarget));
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
    ShowUncoveredArrows();
}

void AlertSkill::ShowUncoveredArrows() {
    for (auto& arrow : arrows->Children()) {
        const bool isBehindWall = Physics::HasColliderAt(arrow->WorldPosition(), LayerInt::Bound);
        arrow->SetActive(!isBehindWall && arrow->Position.X > borderStart);
    }
}

float AlertSkill::GetShaftEnd() const { return GetVisibleEnd() - (HasArrowhead() ? arrowheadLength : 0); }

bool AlertSkill::IsHidden() const { return isAiming && attacker && IsDangerSignHidden(*attacker); }

void AlertSkill::Draw(const Rect&, bool) {
    if (IsHidden()) return;
    const StripPainter painter(Owner(), GetVisibleEnd());
    const Range coveredPart{0, std::min(borderStart, GetShaftEnd())};
    painter.DrawFilling(coveredPart, filledShare);
    painter.DrawSideLines(coveredPart, /*distanceFromEdge=*/0, redWidth, red);
}

// Draws the filling and, on top of it, a red line and a white line inside of the red one. Both lines follow the sides
// and the end of the strip. An arrowhead replaces the lines at the end.
void AlertSkill::DrawBorder() const {
    if (IsHidden()) return;
    const StripPainter painter(Owner(), GetVisibleEnd());
    const float width = Owner().Scale.Y;
    const float end = GetShaftEnd();
    const float whiteEnd = HasArrowhead() ? end : end - redWidth;
    const bool hasVisibleShaft = whiteEnd > borderStart;
    if (hasVisibleShaft) {
        painter.DrawFilling({borderStart, end}, filledShare);
        painter.DrawSideLines({borderStart, end}, /*distanceFromEdge=*/0, redWidth, red);
        painter.DrawSideLines({borderStart, whiteEnd}, /*distanceFromEdge=*/redWidth, whiteWidth, white);
    }
    if (HasArrowhead()) {
        DrawArrowhead(painter, end);
    } else if (hasVisibleShaft) {
        painter.DrawRectangle({whiteEnd, end}, width, red);
        painter.DrawRectangle({whiteEnd - whiteWidth, whiteEnd}, width - 2 * redWidth, white);
    }
}

void AlertBorder::Draw(const Rect&, bool) { Owner().Parent()->GetComponent<AlertSkill>()->DrawBorder(); }
