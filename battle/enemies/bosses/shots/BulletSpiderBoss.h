#pragma once
#include "battle/enemies/BulletEnemy.h"
#include "engine/world/Template.h"

// A shot that leaves a poisonous puddle where it lands or hits a target. Only the puddle causes damage.
class BulletSpiderBoss : public BulletEnemy {
public:
    const Template *posionSpiderBoss = nullptr, *collideEff = nullptr;  // templates of the puddle and of the hit effect
    FIELDS(posionSpiderBoss, collideEff)

    // Flies to `position` and leaves the puddle there.
    void FlyAndSpawnPoison(Point position, float speed);
    // Leaves the puddle at the first target that the shot touches.
    void HitEnter2D(Collider& touchedTarget) override;

private:
    void SpawnPoisonPuddle();
};
