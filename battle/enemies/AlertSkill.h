#pragma once
#include "battle/enemies/Enemy.h"

// A warning strip on the ground that shows where an enemy is about to charge or shoot. It turns with the target until
// its direction is locked.
class AlertSkill : public Component {
public:
    Object* band = nullptr;    // the strip; one unit long before it is scaled
    Object* locked = nullptr;  // visible once the direction is locked
    FIELDS(band, locked)

    // Shows a warning strip on the ground that starts at `origin` and turns with the target of `attacker`.
    // `widthFactor` multiplies the width of the strip.
    void TrackTargetOf(Enemy& attacker, Object& origin, float widthFactor);
    // Stops turning and shows the strip as locked.
    void LockDirection();
    // Returns the area that the strip covers.
    Shape GetWorldShape() const;

protected:
    void LateUpdate() override { UpdateWarningStrip(); }

private:
    void UpdateWarningStrip();

    Ref<Enemy> enemy;  // nullptr once the direction is locked
    Ref<Object> start;
};
