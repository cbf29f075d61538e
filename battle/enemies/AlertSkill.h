#pragma once
#include "battle/enemies/Enemy.h"
#include "engine/pictures/Effect.h"
#include "engine/screen/Visual.h"

// A warning strip on the ground that shows where an enemy is about to charge or shoot. It ends at the fence. It turns
// with the target until its direction is locked, and then fills up until the attack starts.
class AlertSkill : public Visual {
public:
    Object* arrows = nullptr;  // contains arrows that show the direction
    // Length of the part beyond the attacker's picture, in units. A short strip is an arrow that only shows the
    // direction, so that the ground remains visible while a whole pack charges.
    float VisibleLength = 1000;
    FIELDS(arrows, VisibleLength)

    // Shows a warning strip on the ground that starts at `stripStart` and turns with the target of `newAttacker`.
    // `stripWidthFactor` multiplies the width of the strip.
    void PointAtTargetOf(Enemy& newAttacker, Object& stripStart, float stripWidthFactor);
    // Stops turning. Fills the strip until the attack starts in `delay` seconds.
    void LockAimDirection(float delay);
    // Returns the area in which the attack can hit, including the part of the strip that is not drawn.
    Shape GetWorldShape() const { return MakeStripShape(length); }

    void Draw(const Rect& area, bool isGrey) override;
    void DrawBorder() const;

protected:
    void LateUpdate() override { UpdateWarningStrip(); }

private:
    Shape MakeStripShape(float stripLength) const;
    void UpdateWarningStrip();
    float GetCoveredLength() const;
    float GetVisibleLength() const;
    bool IsShort() const { return GetVisibleLength() < length; }
    // Whether the strip is invisible, because the attacker still aims and others are closer to their targets.
    bool IsHidden() const;
    // Returns the distance from the start of the strip to its end or, if the strip is an arrow, to its arrowhead.
    float GetShaftEnd() const;
    void DrawFilling(Range along) const;
    void DrawSides(Range along, float width) const;
    void DrawArrowhead() const;
    // Draws a rectangle inside the strip. `along` is in units, and `across` in fractions of the width, from -.5 to .5.
    void DrawPart(Range along, Range across, Color color) const;
    // Draws a polygon, except for the parts behind walls. X coordinates are in units along the strip, and y coordinates
    // in fractions of its width.
    void DrawPolygon(std::vector<Point> corners, Color color) const;

    Ref<Enemy> attacker;
    bool isAiming = false;  // whether the strip turns with the target
    Ref<Object> start;
    float length = 0, targetDistance = 0;  // units from the start of the strip
    Vec attackerSize;                      // size of the attacker's picture in units
    float borderStart = 0;  // units from the start of the strip; leaves out the part in front of the attacker
    float filledShare = 0;
};

// The part of a warning strip beyond the attacker's picture. It belongs to a child of the strip, so that it can be
// drawn above the enemies that hide the strip.
class AlertBorder : public Visual {
public:
    void Draw(const Rect& area, bool isGrey) override;
};
