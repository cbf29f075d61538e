// The strip on the ground that shows where an enemy will charge or shoot. It ends at walls, which also stop the
// attack.
#include "battle/enemies/AlertSkill.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/Layers.h"
#include "engine/world/Tween.h"

COMPONENT(AlertSkill);

namespace {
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

void AlertSkill::PointAtTargetOf(Enemy& attacker, Object& stripStart, float stripWidthFactor) {
    enemy = attacker;
    start = stripStart;
    Owner().Scale.Y *= stripWidthFactor;
    filledShare = 0;
    UpdateWarningStrip();
}

void AlertSkill::LockAimDirection(float delay) {
    UpdateWarningStrip();
    enemy = nullptr;
    Animate(Owner(), {.Seconds = delay, .Curve = Ease::Linear}, [this](float progress) { filledShare = progress; });
}

Shape AlertSkill::MakeStripShape(float stripLength) const {
    return Shape::MakeBox(Owner().ToWorld({stripLength / 2, 0}), {stripLength, Owner().Scale.Y}, Owner().Rotation);
}

void AlertSkill::UpdateWarningStrip() {
    if (!enemy || !start) return;
    constexpr float lengthBeyondTarget = 40;
    const Point startPosition = start->WorldPosition();
    const Vec targetOffset = BattleRules::GetCurrent().GetPositionTargetedBy(*enemy) - startPosition;
    Owner().SetWorldPosition(startPosition);
    Owner().Rotation = targetOffset.AngleDegrees();
    length = targetOffset.Length() + lengthBeyondTarget;
    for (auto& arrow : arrows->Children())
        arrow->SetActive(!Physics::HasColliderAt(arrow->WorldPosition(), LayerInt::Bound));
}

void AlertSkill::Draw(const Rect&, bool) {
    constexpr Color ground{.8f, .05f, .09f, .82f}, filling{1, .16f, .1f}, border{1, .13f, .06f}, light{1, 1, 1};
    constexpr float borderWidth = .045f, lightWidth = .03f;  // fractions of the width of the strip
    DrawBand(-.5f, .5f, ground);
    DrawBand(-.5f * filledShare, .5f * filledShare, filling);
    for (float side : {-1.f, 1.f}) {
        DrawBand(side * .5f, side * (.5f - borderWidth), border);
        DrawBand(side * (.5f - borderWidth), side * (.5f - borderWidth - lightWidth), light);
    }
}

void AlertSkill::DrawBand(float from, float to, Color color) const {
    const Object& strip = Owner();
    const float end = std::min(length, VisibleLength);
    std::vector<Point> corners;
    for (Point corner : {Point{0, from}, Point{end, from}, Point{end, to}, Point{0, to}})
        corners.push_back(strip.ToWorld(corner));
    for (const Collider* wall : Physics::FindColliders(MakeStripShape(end), LayerInt::Bound)) {
        const Point wallPosition = wall->GetWorldShape().GetBounds().ClosestPoint(strip.WorldPosition());
        corners = CutAtWall(corners, wallPosition, wallPosition - strip.WorldPosition());
    }
    std::vector<Renderer::Vertex> vertices;
    for (Point corner : corners) {
        const Point local = strip.ToLocal(corner);
        vertices.push_back({.Position = {local.X * PixelsPerUnit, -local.Y * PixelsPerUnit}, .Tint = color});
    }
    if (!vertices.empty()) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
}
