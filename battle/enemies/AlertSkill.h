#pragma once
#include "battle/enemies/Enemy.h"
#include "engine/pictures/Effect.h"
#include "engine/screen/Visual.h"

// A warning strip on the ground that shows where an enemy is about to charge or shoot. It turns with the target until
// its direction is locked, and then fills up until the attack starts.
//
// A long strip ends at the fence. A short strip ends with an arrowhead and only shows the direction, so that the ground
// remains visible while a whole pack charges.
class AlertSkill : public Visual {
public:
    Object* arrows = nullptr;       // contains arrows that show the direction
    float MaxVisibleLength = 1000;  // of the part beyond the attacker's picture, in units
    FIELDS(arrows, StoredAs("VisibleLength") = MaxVisibleLength)

    // Shows a warning strip on the ground that starts at `stripStart` and turns with the target of `newAttacker`.
    // `stripWidthFactor` multiplies the width of the strip. Can be called only once after the strip has been spawned.
    void PointAtTargetOf(Enemy& newAttacker, Object& stripStart, float stripWidthFactor);
    // Stops turning. Fills the strip until the attack starts in `delay` seconds.
    void LockAimDirection(float delay);
    // Returns the area in which the attack can hit, including the part of the strip that is not drawn.
    Shape GetWorldShape() const;

    // Draws the part of the strip that is below enemies.
    void Draw(const Rect& area, bool isGrey) override;
    // Draws the part of the strip that is above enemies.
    void DrawBorder() const;

protected:
    void LateUpdate() override { UpdateWarningStrip(); }

private:
    void UpdateWarningStrip();
    void ShowUncoveredArrows();
    float GetLengthCoveredByAttacker() const;
    // Returns the distance from the start of the strip to its visible end.
    float GetVisibleEnd() const;
    bool HasArrowhead() const { return GetVisibleEnd() < attackLength; }
    // Returns the distance from the start of the strip to its visible end or to its arrowhead.
    float GetShaftEnd() const;
    // Whether the strip is invisible, because the attacker still aims and others are closer to their targets.
    bool IsHidden() const;

    Ref<Enemy> attacker;
    Vec attackerSize;       // size of the attacker's picture in units
    bool isAiming = false;  // whether the strip turns with the target
    Ref<Object> start;
    // Distances from the start of the strip, in units.
    float targetDistance = 0;
    float attackLength = 0;  // to the end of the area in which the attack can hit
    float borderStart = 0;   // leaves out the part that the attacker covers
    float filledShare = 0;
};

// The part of a warning strip beyond the attacker's picture. It belongs to a child of the strip, so that it can be
// drawn above the enemies that hide the strip.
class AlertBorder : public Visual {
public:
    void Draw(const Rect& area, bool isGrey) override;
};
