#pragma once
#include "content/battle/Hero.h"

// What a hero does with his own skill once it is an ultimate, in damage a second.
struct HeroSkill {
    double ToCrowd = 0, ToBoss = 0;

    // Lets him fight alone, the same each time. Not while something else plays.
    static HeroSkill Measure(HeroType hero);
};
