#pragma once
#include "engine/world/Object.h"

// A part of an attack that shows how far the ability behind it has risen. Whom the attack reaches never depends on it.
//
//     ring    Grown from=3  particles=BangRing   # only seen from that level on
//     look    Grown by=.08  pic=Shot/Rocket      # so much larger with each level
class Grown : public Component {
public:
    int From = 1;  // 1 is new, 5 has all its levels and branches, 6 is an ultimate
    float By = 0;
    FIELDS(From, By)

    // Shows an attack as it is at that level. Its sparks, trails and beams grow too, whether they are marked or not.
    static void ShowAbilityLevel(Object& attack, int level);

protected:
    void OnWake() override { baseScale = Owner().Scale; }

private:
    Vec baseScale;  // its scale at the first level
};
