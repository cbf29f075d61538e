#pragma once
#include "battle/enemies/Enemy.h"
#include "battle/enemies/StripPolygon.h"
#include "engine/pictures/Effect.h"
#include "engine/screen/Visual.h"

// An arrow on the ground that shows where an enemy is about to charge or shoot. It turns with the target until its
// direction is locked, and then fills up until the attack starts.
//
// A long strip ends at the fence, and a short one at the target, so that the ground remains visible while a whole pack
// charges. If many enemies attack at once, only the strips of the closest ones are always visible. Another strip
// appears when its direction is locked, and only while the attack would hit the target or pass close to it. Then only
// an arrowhead beside the target shows the direction of the attack. At most two such strips are visible at the same
// time: those whose attacks start first. None of them lies on another visible strip.
//
// WarningStrip.cpp contains its direction and length, and DrawWarningStrip.cpp draws it.
class WarningStrip : public Visual {
public:
    float MaxVisibleLength = 1000;  // of the part beyond the attacker's picture, in units
    FIELDS(StoredAs("VisibleLength") = MaxVisibleLength)

    // Shows a warning strip on the ground that starts at `stripStart` and turns with the target of `newAttacker`.
    // `stripWidthFactor` multiplies the width of the strip. Can be called only once after the strip has been spawned.
    void PointAtTargetOf(Enemy& newAttacker, Object& stripStart, float stripWidthFactor);
    // Stops turning. Fills the strip until the attack starts in `delay` seconds.
    void LockAimDirection(float delay);
    // Returns the area in which the attack can hit, including the part of the strip that is not drawn.
    Shape GetWorldShape() const;

    // Draws the lower layer, below all enemies.
    void Draw(const Rect& area, bool isGrey) override;
    // Draws the upper layer, above all enemies.
    void DrawAboveEnemies() const;

protected:
    void LateUpdate() override;
    void OnEnable() override { activeStrips.push_back(this); }
    void OnDisable() override;

private:
    float GetWidth() const { return Owner().Scale.Y; }  // the template is one unit wide
    // Has no effect after the direction was locked.
    void TurnTowardsTarget();
    float GetLengthCoveredByAttacker() const;
    // Returns the distance from the start of the strip to its visible end.
    float GetVisibleEnd() const;
    // Returns the visible part of the strip, which has a pointed end and stops at walls.
    Polygon GetVisibleArrow() const;
    // Whether the attack will hit the target or pass close to it.
    bool WillPassNearTarget() const;

    // Whether the attacker is one of the closest to their targets.
    bool IsUrgent() const;
    // Whether the strip is one of the visible ones that are less urgent.
    bool IsAmongLessUrgent() const;
    // Whether another visible strip has almost the same direction and also passes near the target.
    bool IsOnOtherStrip() const;
    void DrawUrgentBorder() const;
    void DrawArrowheadAtTarget() const;
    void DrawArrowheads(float end) const;
    // Returns the part of the arrow that the attacker's picture does not cover.
    Polygon GetPartBeyondAttacker(const Polygon& arrow) const;
    // Returns the other part of the arrow.
    Polygon GetPartAtAttacker(const Polygon& arrow) const;
    // Returns the distance from the start of the strip to the front of the filling, which has reached the target when
    // the attack starts.
    float GetFillingEnd() const;
    // Returns the filled part of the arrow, which ends with a straight front.
    Polygon GetFilledPart(const Polygon& arrow) const;

    inline static std::vector<const WarningStrip*> activeStrips, lessUrgentStrips;  // the latter are all visible

    Ref<Enemy> attacker;
    Vec attackerSize;       // size of the attacker's picture in units
    bool isAiming = false;  // whether the strip turns with the target
    Ref<Object> start;
    // Distances from the start of the strip, in units; see WarningStrip.cpp.
    float borderStart = 0, targetDistance = 0, attackLength = 0;
    float filledShare = 0;  // of the way to the target; 1 = the attack starts
};
using AlertSkill = WarningStrip;  // the name in template files

// Draws the upper layer of a warning strip. It belongs to a child of the strip, which is drawn above the enemies that
// hide the strip.
class AlertBorder : public Visual {
public:
    void Draw(const Rect& area, bool isGrey) override;
};
