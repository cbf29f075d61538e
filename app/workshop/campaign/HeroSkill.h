#pragma once
#include "content/battle/Hero.h"

// The damage per second of a hero's special ability after it has become an ultimate.
struct HeroSkill {
    double ToCrowd = 0, ToBoss = 0;

    // Measures the ability in two test battles, against a crowd and against a boss. Must not be called during another
    // battle.
    static HeroSkill Measure(HeroType hero);
};
