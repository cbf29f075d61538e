#pragma once
#include "content/battle/Hero.h"

// The damage per second of a hero's special ability after it has become an ultimate.
struct HeroSkillDamage {
    double PerSecondToCrowd = 0, PerSecondToBoss = 0;

    // Measures the special ability of `hero` in two test battles, against a crowd and against a boss. Must not be
    // called during another battle.
    static HeroSkillDamage Measure(HeroType hero);
};
