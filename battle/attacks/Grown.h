#pragma once
#include "engine/world/Object.h"

// A part of an attack that appears or grows with the level of the ability. It does not change the attack's reach.
//
// Usage in a template:
//
//     ring    Grown from=3  particles=BangRing   # visible from level 3
//     look    Grown by=.08  pic=Shot/Rocket      # 8 % larger with each level
class Grown : public Component {
public:
    int From = 1;  // lowest level that shows the part; 5 = all levels and evolutions, 6 = ultimate
    float By = 0;  // growth with each level; .08 = 8 %
    FIELDS(From, By)

    // Adapts the appearance of an attack to the level of its ability, including all particles, trails and beams.
    static void UpdateAttackAppearance(Object& attack, int abilityLevel);

protected:
    void OnWake() override { baseScale = Owner().Scale; }

private:
    void UpdateScale(float levelsAboveFirst);

    Vec baseScale;  // scale at level 1
};
