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
constexpr Color Red{1, .1f, .05f}, White;
constexpr float RedWidth = .09f, WhiteWidth = .05f;  // width of the lines along the border, in units
constexpr float ArrowheadLength = .95f;              // units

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
}  // namespace

void AlertSkill::PointAtTargetOf(Enemy& newAttacker, Object& stripStart, float stripWidthFactor) {
    attacker = newAttacker;
    isAiming = true;
    start = stripStart;
    Owner().Scale.Y *= stripWidthFactor;
    filledShare = 0;
    Puppet* figure = newAttacker.figure;
    const float figureScale = figure ? figure->Zoom * figure->Owner().WorldScale().Y / PixelsPerUnit : 0;
    attackerSize = figure ? figure->GetPreferredSize(0) * figureScale : Vec();
    UpdateWarningStrip();
}

void AlertSkill::LockAimDirection(float delay) {
    UpdateWarningStrip();
    isAiming = false;
    Animate(Owner(), {.Seconds = delay, .Curve = Ease::Linear}, [this](float progress) { filledShare = progress; });
}

Shape AlertSkill::MakeStripShape(float stripLength) const {
    return Shape::MakeBox(Owner().ToWorld({stripLength / 2, 0}), {stripLength, Owner().Scale.Y}, Owner().Rotation);
}

// Returns the distance from the start of the strip at which the strip leaves the attacker's picture.
float AlertSkill::GetCoveredLength() const {
    constexpr float minShare = .01f;  // avoids divisions by 0
    const Vec direction = Vec{1, 0}.Rotated(Owner().Rotation);
    const float lengthToSide = attackerSize.X / 2 / std::max(minShare, std::abs(direction.X));
    const float lengthToTop = attackerSize.Y / 2 / std::max(minShare, std::abs(direction.Y));
    return std::min(lengthToSide, lengthToTop) + Owner().Scale.Y / 2;
}

float AlertSkill::GetVisibleLength() const {
    const float arrowLength = borderStart + VisibleLength;
    const bool isWholeStripVisible = arrowLength >= length;
    if (isWholeStripVisible) return length;
    constexpr float gapToTarget = 1.15f;  // units; prevents arrows from hiding the hero
    return std::min(arrowLength, std::max(ArrowheadLength, targetDistance - gapToTarget));
}

void AlertSkill::UpdateWarningStrip() {
    if (!isAiming || !attacker || !start) return;
    constexpr float lengthBeyondTarget = 40;
    const Point startPosition = start->WorldPosition();
    const Vec targetOffset = BattleRules::GetCurrent().GetPositionTargetedBy(*attacker) - startPosition;
    Owner().SetWorldPosition(startPosition);
    Owner().Rotation = targetOffset.AngleDegrees();
    targetDistance = targetOffset.Length();
    length = targetDistance + lengthBeyondTarget;
    borderStart = GetCoveredLength();
    for (auto& arrow : arrows->Children()) {
        const bool isBehindWall = Physics::HasColliderAt(arrow->WorldPosition(), LayerInt::Bound);
        arrow->SetActive(!isBehindWall && arrow->Position.X > borderStart);
    }
}

bool AlertSkill::IsPale() const { return attacker && IsDangerSignHidden(*attacker); }

void AlertSkill::Draw(const Rect&, bool) {
    constexpr Color ground{1, .1f, .07f, .45f}, filling{1, .1f, .07f, .6f};
    if (IsPale()) {
        DrawPaleLane();
        return;
    }
    const Range shaft{0, GetShaftEnd()};
    DrawPart(shaft, {-.5f, .5f}, ground);
    DrawPart(shaft, {-.5f * filledShare, .5f * filledShare}, filling);
    DrawSides(shaft, RedWidth);
}

// Draws a lane that fades out towards its end.
void AlertSkill::DrawPaleLane() const {
    constexpr Color startColor{1, .1f, .07f, .4f}, endColor{1, .1f, .07f, 0};
    const float end = GetVisibleLength();
    DrawPolygon({{0, -.5f}, {end, -.5f}, {end, .5f}, {0, .5f}}, startColor, endColor);
}

float AlertSkill::GetShaftEnd() const { return GetVisibleLength() - (IsShort() ? ArrowheadLength : 0); }

// Draws a red line along each side of the strip. `width` is in units.
void AlertSkill::DrawSides(Range along, float width) const {
    const float share = width / Owner().Scale.Y;
    for (float side : {-1.f, 1.f}) DrawPart(along, {side * .5f, side * (.5f - share)}, Red);
}

// Draws the part of the border that is visible above enemies.
void AlertSkill::DrawBorder() const {
    if (IsPale()) return;
    const float end = GetShaftEnd(), innerEnd = IsShort() ? end : end - RedWidth;
    const float redShare = RedWidth / Owner().Scale.Y, whiteShare = WhiteWidth / Owner().Scale.Y;
    if (innerEnd > borderStart) {
        DrawSides({borderStart, end}, RedWidth);
        for (float side : {-1.f, 1.f})
            DrawPart({borderStart, innerEnd}, {side * (.5f - redShare), side * (.5f - redShare - whiteShare)}, White);
    }
    if (IsShort()) {
        DrawArrowhead();
    } else if (innerEnd > borderStart) {
        DrawPart({innerEnd, end}, {-.5f, .5f}, Red);
        DrawPart({innerEnd - WhiteWidth, innerEnd}, {redShare - .5f, .5f - redShare}, White);
    }
}

// Draws a red arrowhead with a white border. Its back has a notch, so that its direction is clear.
void AlertSkill::DrawArrowhead() const {
    constexpr float halfWidth = .48f, notchDepth = .28f;  // units
    constexpr float centerX = .4f * ArrowheadLength;
    constexpr float scaleWithBorder = 1.32f;
    auto draw = [&](float scale, Color color) {
        auto getX = [&](float distanceFromBack) {
            return GetShaftEnd() + centerX + (distanceFromBack - centerX) * scale;
        };
        const float y = halfWidth * scale / Owner().Scale.Y;
        for (float side : {-1.f, 1.f})
            DrawPolygon({{getX(0), side * y}, {getX(ArrowheadLength), 0}, {getX(notchDepth), 0}}, color);
    };
    draw(scaleWithBorder, White);
    draw(1, Red);
}

void AlertSkill::DrawPart(Range along, Range across, Color color) const {
    DrawPolygon({{along.From, across.From}, {along.To, across.From}, {along.To, across.To}, {along.From, across.To}},
                color);
}

void AlertSkill::DrawPolygon(std::vector<Point> corners, Color startColor, Color endColor) const {
    const Object& strip = Owner();
    for (Point& corner : corners) corner = strip.ToWorld(corner);
    for (const Collider* wall : Physics::FindColliders(MakeStripShape(GetVisibleLength()), LayerInt::Bound)) {
        const Point wallPosition = wall->GetWorldShape().GetBounds().ClosestPoint(strip.WorldPosition());
        corners = CutAtWall(corners, wallPosition, wallPosition - strip.WorldPosition());
    }
    std::vector<Renderer::Vertex> vertices;
    for (Point corner : corners) {
        const Point local = strip.ToLocal(corner);
        vertices.push_back({.Position = {local.X * PixelsPerUnit, -local.Y * PixelsPerUnit},
                            .Tint = Lerp(startColor, endColor, local.X / GetVisibleLength())});
    }
    if (!vertices.empty()) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
}

void AlertBorder::Draw(const Rect&, bool) { Owner().Parent()->GetComponent<AlertSkill>()->DrawBorder(); }
