#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// Adds lightning to a paint projectile. The lightning strikes the first enemies that the projectile hits. The
// projectile also needs a Bullet.
class Discharge : public Component {
public:
    const Template* effLighting = nullptr;
    FIELDS(effLighting)

    // Prepares the projectile for a new flight.
    void SetBolt(const Strike& strike);

private:
    void OnHit(Collider& hitTarget);

    Strike bolt;
    int boltCount = 0;
};
