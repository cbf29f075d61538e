#pragma once
#include "battle/enemies/Enemy.h"

// A warning strip on the ground that shows where an enemy is about to charge or shoot. It turns with the target until
// its direction is locked.
class AlertSkill : public Component {
public:
    Object* band = nullptr;    // the strip; one unit long before it is scaled
    Object* locked = nullptr;  // visible once the direction is locked
    FIELDS(band, locked)

    // Shows a warning strip on the ground that starts at `stripStart` and turns with the target of `attacker`.
    // `stripWidthFactor` multiplies the width of the strip.
    void PointAtTargetOf(Enemy& attacker, Object& stripStart, float stripWidthFactor);
    // Stops turning and shows the strip as locked.
    void LockAimDirection();
    // Returns the area that the strip covers.
    Shape GetWorldShape() const;

protected:
    void LateUpdate() override { UpdateWarningStrip(); }

private:
    void UpdateWarningStrip();

    Ref<Enemy> enemy;  // nullptr once the direction is locked
    Ref<Object> start;
};
