#pragma once
#include <functional>
#include <string>
#include <vector>

#include "content/battle/Ability.h"
#include "engine/base/Time.h"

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

// The results of an ability that a hero has used for ten seconds against enemies that do not die.
struct AbilityTrial {
    static constexpr int Seconds = 10, Steps = Seconds * Time::StepsPerSecond;

    enum class Opponents { Crowd, Boss };

    int Hits = 0;
    int MostHitsInOneStep = 0;
    int StepWithMostHits = Steps / 2;  // the middle of the trial if the ability hits no enemy
    float Damage = 0;
    bool Froze = false, Stunned = false, Burned = false;

    // A property of the hero that the ability has changed.
    struct Change {
        const char* Property;
        float Before, After;
    };
    std::vector<Change> Changes;

    // Runs a test battle, which is the same for each ability. Calls `onStep` after each step with the number of enemies
    // hit.
    static AbilityTrial Run(
        const AbilityEntity& ability, const AbilityStage& stage, Opponents opponents = Opponents::Crowd,
        const std::function<void(int step, int hits)>& onStep = [](int, int) {});
};
