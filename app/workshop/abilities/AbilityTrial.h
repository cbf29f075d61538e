#pragma once
#include <functional>
#include <string>
#include <vector>

#include "content/battle/Ability.h"
#include "engine/base/Time.h"

// An ability as far as a hero may have learnt it.
struct Growth {
    std::string Name;
    int Level;
    std::vector<int> Branches;

    // The first level and the last one, what each branch makes of that, and the ultimate, which two branches lead to.
    static std::vector<Growth> GetAll(const AbilityEntity& ability);
};

// What a hero did with an ability in ten seconds among enemies who bear everything.
struct AbilityTrial {
    static constexpr int Seconds = 10, Steps = Seconds * Time::StepsPerSecond;

    enum class Opponents { Crowd, Boss };

    int Hits = 0;
    float Damage = 0;
    bool Froze = false, Stunned = false, Burned = false;

    // Something about the hero himself that is otherwise in the end than without the ability.
    struct Change {
        const char* Property;
        float Before, After;
    };
    std::vector<Change> Changes;

    // Plays it, the same each time, and tells after each step how many were hit.
    static AbilityTrial Run(
        const AbilityEntity& ability, const Growth& growth, Opponents opponents = Opponents::Crowd,
        const std::function<void(int step, int hits)>& onStep = [](int, int) {});
};
