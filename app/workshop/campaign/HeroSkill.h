#pragma once
#include "content/battle/Hero.h"

// The damage per second of a hero's own ability as an ultimate.
struct HeroSkill {
    double ToCrowd = 0, ToBoss = 0;

    // Measures the ability in the same two battles each time. Do not call this while another battle is running.
    static HeroSkill Measure(HeroType hero);
};
