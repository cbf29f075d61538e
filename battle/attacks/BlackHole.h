#pragma once
#include "engine/world/Object.h"

// Draws in whom the strike beside it could reach, the heavy ones hardly.
//
//     BlackHole/Small   Overlap 1.5 onEntry=true  BlackHole
class BlackHole : public Component {
public:
    float Range = 3;
    float Force = 2.5f;  // units a second, for whoever weighs 1
    float OrbRange = 5;
    FIELDS(Range, Force, OrbRange)
    float ForceMul = 1;
    bool AttractsOrbs = false;  // they go by way of it to the hero who opened it

private:
    void Update() override;
};
