// The direction and length of a warning strip, which shows on the ground where an enemy will charge or shoot. All
// lengths are distances from the start of the strip, in units:
//
//     start      borderStart      targetDistance      attackLength
//       [ attacker ] ------------------ X ------------------|
//
// The attacker's picture covers the first part of the strip. DrawWarningStrip.cpp draws the strip.
#include "battle/enemies/WarningStrip.h"

#include <cmath>

#include "battle/enemies/DangerSign.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Layers.h"
#include "engine/view/Puppet.h"
#include "engine/world/Tween.h"

COMPONENT(AlertSkill);  // the name of WarningStrip in template files

namespace {
Shape MakeStripShape(const Object& strip, float length) {
    return Shape::MakeBox(strip.ToWorld({length / 2, 0}), {length, strip.Scale.Y}, strip.Rotation);
}

// Returns the position as the distance from the start of the strip (X) and from its center line (Y), in units.
Point ToStripPosition(const Object& strip, Point worldPosition) {
    const Point local = strip.ToLocal(worldPosition);
    return {local.X, local.Y * strip.Scale.Y};  // the height of the object is the width of the strip
}
}  // namespace

void WarningStrip::PointAtTargetOf(Enemy& newAttacker, Object& stripStart, float stripWidthFactor) {
    attacker = newAttacker;
    attackerSize = newAttacker.GetAreaOfFigure().Size();
    start = stripStart;
    Owner().Scale.Y *= stripWidthFactor;  // each new strip starts with the width of its template
    filledShare = 0;
    isAiming = true;
    TurnTowardsTarget();
}

bool WarningStrip::IsUrgent() const { return !attacker || !IsDangerSignHidden(*attacker); }

bool WarningStrip::IsAmongLessUrgent() const {
    return std::ranges::find(lessUrgentStrips, this) != lessUrgentStrips.end();
}

bool WarningStrip::IsOnOtherStrip() const {
    constexpr float minAngle = 24;  // degrees
    const Vec direction = Vec{1, 0}.Rotated(Owner().Rotation);
    return std::ranges::any_of(activeStrips, [&](const WarningStrip* other) {
        const Vec otherDirection = Vec{1, 0}.Rotated(other->Owner().Rotation);
        const bool isParallel = Dot(direction, otherDirection) > std::cos(minAngle / DegreesPerRadian);
        const bool isVisible = other->IsUrgent() || other->IsAmongLessUrgent();
        return other != this && isParallel && isVisible && other->WillPassNearTarget();
    });
}

void WarningStrip::OnDisable() {
    std::erase(activeStrips, this);
    std::erase(lessUrgentStrips, this);
}

void WarningStrip::LateUpdate() {
    TurnTowardsTarget();
    constexpr size_t maxLessUrgentStrips = 2;
    const bool isLessUrgent = !isAiming && !IsUrgent() && WillPassNearTarget() && !IsOnOtherStrip();
    if (!isLessUrgent) std::erase(lessUrgentStrips, this);
    else if (!IsAmongLessUrgent() && lessUrgentStrips.size() < maxLessUrgentStrips) lessUrgentStrips.push_back(this);
}

void WarningStrip::TurnTowardsTarget() {
    if (!isAiming || !attacker || !start) return;
    constexpr float lengthBeyondTarget = 40;
    const Point startPosition = start->WorldPosition();
    const Vec targetOffset = BattleRules::GetCurrent().GetPositionTargetedBy(*attacker) - startPosition;
    Owner().SetWorldPosition(startPosition);
    Owner().Rotation = targetOffset.AngleDegrees();
    borderStart = GetLengthCoveredByAttacker();
    targetDistance = targetOffset.Length();
    attackLength = targetDistance + lengthBeyondTarget;
}

void WarningStrip::LockAimDirection(float delay) {
    TurnTowardsTarget();
    isAiming = false;
    Animate(Owner(), {.Seconds = delay, .Curve = Ease::Linear}, [this](float progress) { filledShare = progress; });
}

Shape WarningStrip::GetWorldShape() const { return MakeStripShape(Owner(), attackLength); }

// The attacker's picture is a rectangle around the start. The strip leaves it through a side, the top or the bottom.
float WarningStrip::GetLengthCoveredByAttacker() const {
    constexpr float minShare = .01f;      // avoids divisions by 0
    constexpr float gapToAttacker = .2f;  // as a fraction of the width of the strip
    const Vec direction = Vec{1, 0}.Rotated(Owner().Rotation);
    const float lengthToSide = attackerSize.X / 2 / std::max(minShare, std::abs(direction.X));
    const float lengthToTop = attackerSize.Y / 2 / std::max(minShare, std::abs(direction.Y));
    return std::min(lengthToSide, lengthToTop) + gapToAttacker * GetWidth();
}

// Short strips end in front of the target.
float WarningStrip::GetVisibleEnd() const {
    constexpr float gapToTarget = 1.3f, minVisibleLength = 1.1f;  // units
    const float maxEnd = borderStart + MaxVisibleLength;
    const bool isWholeStripVisible = maxEnd >= attackLength;
    if (isWholeStripVisible) return attackLength;
    return std::clamp(targetDistance - gapToTarget, borderStart + minVisibleLength, maxEnd);
}

// Walls cut off the arrow. The cut goes through the point of the wall that is closest to the start, at a right angle to
// the line from the start to this point.
Polygon WarningStrip::GetVisibleArrow() const {
    const float end = GetVisibleEnd();
    const float halfWidth = GetWidth() / 2;
    const float tipStart = std::max(0.f, end - halfWidth);
    Polygon arrow{{0, -halfWidth}, {tipStart, -halfWidth}, {end, 0}, {tipStart, halfWidth}, {0, halfWidth}};
    for (const Collider* wall : Physics::FindColliders(MakeStripShape(Owner(), end), LayerInt::Bound)) {
        const Rect wallBounds = wall->GetWorldShape().GetBounds();
        const Point closestPoint = ToStripPosition(Owner(), wallBounds.ClosestPoint(Owner().WorldPosition()));
        arrow = CutAtLine(arrow, closestPoint, /*outwards=*/closestPoint - Point());
    }
    return arrow;
}

bool WarningStrip::WillPassNearTarget() const {
    constexpr float maxGap = 1, longestCharge = 8.5f;  // units; only charges of ordinary enemies can be less urgent
    if (!attacker) return false;
    const Point target = ToStripPosition(Owner(), BattleRules::GetCurrent().GetPositionTargetedBy(*attacker));
    return target.X > 0 && target.X < longestCharge && std::abs(target.Y) < GetWidth() / 2 + maxGap;
}
