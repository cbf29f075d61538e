#pragma once
#include "battle/enemies/BulletEnemy.h"
#include "engine/world/Template.h"

// A gob of poison. It hurts nobody itself: its strike goes into the puddle that it leaves where it lands, or where
// somebody was in its way.
class BulletSpiderBoss : public BulletEnemy {
public:
    const Template *posionSpiderBoss = nullptr, *collideEff = nullptr;  // the puddle, and the splash on somebody
    FIELDS(posionSpiderBoss, collideEff)

    // Flies to that place.
    void FlyAndPoison(Point position, float speed);
    // Somebody is in its way.
    void HitEnter2D(Collider& other) override;

private:
    void Poison();
};
