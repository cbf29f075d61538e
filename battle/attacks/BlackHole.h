#pragma once
#include "engine/world/Object.h"

class Body;
class Human;

// Pulls in the targets of the Overlap on the same object. Heavy bodies move more slowly.
//
// Usage in a template:
//
//     BlackHole/Small   Overlap 1.5 onEntry=true  BlackHole
class BlackHole : public Component {
public:
    float Range = 3;
    float Force = 2.5f;  // units per second for a body with mass 1
    float OrbRange = 5;
    FIELDS(Range, Force, OrbRange)
    float ForceMul = 1;
    bool AttractsExpOrbs = false;  // whether orbs fly through the black hole to the hero who created it

private:
    void Update() override;
    void PullToCenter(Body& body) const;
    // Makes one experience orb fly through the black hole to its creator, if the creator is a hero.
    void AttractExpOrb(Human* creator) const;
};
