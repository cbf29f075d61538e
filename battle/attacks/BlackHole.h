#pragma once
#include "engine/world/Object.h"

class Body;
class Human;

// Pulls all enemies of its creator to its center. Heavy enemies move more slowly. The object also needs an Overlap,
// which damages the enemies and stores the creator.
class BlackHole : public Component {
public:
    float Range = 3;     // radius in which fighters are pulled
    float Force = 2.5f;  // units per second for a body with mass 1
    float OrbRange = 5;  // radius in which experience orbs are pulled
    FIELDS(Range, Force, OrbRange)
    float ForceMul = 1;
    bool AttractsExpOrbs = false;  // whether orbs fly through the black hole to the hero who created it

private:
    void Update() override;
    void PullToCenter(Body& body) const;
    // Makes one nearby experience orb fly through the black hole to `recipient`. Does nothing if `recipient` is not a
    // hero.
    void AttractNearbyExpOrb(Human* recipient) const;
};
