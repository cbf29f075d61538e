#pragma once
#include <string>
#include <vector>

#include "content/battle/Ability.h"

// A level of an ability, with its evolutions.
struct AbilityStage {
    std::string Name;
    int Level;
    std::vector<int> Evolutions;

    // Returns the stage of an attack ability that has become an ultimate, with the two evolutions that this requires.
    static AbilityStage CreateUltimate(const AbilityEntity& ability);
    // Returns the stages to measure: the first and the last level, each evolution, and the ultimate of an attack
    // ability.
    static std::vector<AbilityStage> GetStagesToTest(const AbilityEntity& ability);
};
