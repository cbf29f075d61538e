#pragma once
#include <functional>

#include "app/workshop/abilities/AbilityStage.h"
#include "app/workshop/abilities/HeroProperties.h"
#include "engine/base/Time.h"

// The results of an ability that a hero has used for ten seconds against enemies that do not die.
struct AbilityTrial {
    static constexpr int Seconds = 10, Steps = Seconds * Time::StepsPerSecond;

    enum class Opponents { Crowd, Boss };

    int Hits = 0;  // several hits on the same enemy in one step count as one hit
    int MostHitsInOneStep = 0;
    int StepWithMostHits = Steps / 2;  // the middle of the trial if the ability hits no enemy
    float Damage = 0;
    bool Froze = false, Stunned = false, Burned = false;

    std::vector<PropertyChange> Changes;  // properties of the hero that the ability has changed

    // Runs a test battle, which is the same for each ability. Calls `onStep` after each step with the number of enemies
    // hit.
    static AbilityTrial Run(
        const AbilityEntity& ability, const AbilityStage& stage, Opponents opponents = Opponents::Crowd,
        const std::function<void(int step, int hits)>& onStep = [](int, int) {});
};
