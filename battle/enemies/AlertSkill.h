#pragma once
#include "battle/enemies/Enemy.h"

// The strip on the ground along which an enemy is about to charge or to shoot. It turns with the target until it locks,
// and reaches far beyond him.
class AlertSkill : public Component {
public:
    Object* band = nullptr;    // one unit long, and stretched
    Object* locked = nullptr;  // shown from then on: now is the time to step aside
    FIELDS(band, locked)

    // Leads from that part of the enemy to his target, so many times as wide as usual.
    void FollowTarget(Enemy& owner, Object& origin, float widthFactor);
    // Stays as it lies now.
    void LockDirection();
    // What it covers.
    Shape GetWorldShape() const;

protected:
    void LateUpdate() override { UpdateStrip(); }

private:
    void UpdateStrip();

    Ref<Enemy> enemy;  // nobody once it is locked
    Ref<Object> start;
};
