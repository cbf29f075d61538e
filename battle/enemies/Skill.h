#pragma once
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Time.h"
#include "engine/world/Routine.h"

// A special attack of an enemy with its condition and cooldown.
struct Skill {
    float FirstUseDelay = 0;   // seconds between the spawn and the first use
    float SecondUseDelay = 0;  // seconds between the spawn and an additional use; 0 = none
    float Cooldown = 0;
    std::function<bool()> Condition;        // extra condition; empty = always true
    std::string Animation;                  // animation of a simple skill
    std::function<void()> OnStrike;         // called at the "attack" event of `Animation`
    std::function<Routine()> Action;        // performs a skill with several steps; replaces `Animation` and `OnStrike`
    bool CooldownStartsAfterSkill = false;  // otherwise, the cooldown starts together with the skill
    // Game times at which the skill can be used. Contains two times if there is a `SecondUseDelay`, otherwise one.
    std::vector<double> ReadyTimes;

    bool IsReady() const { return Time::Now() >= std::ranges::min(ReadyTimes) && (!Condition || Condition()); }
    // Starts the cooldowns that begin when the enemy spawns.
    void StartInitialCooldowns() {
        ReadyTimes = {Time::Now() + FirstUseDelay};
        if (SecondUseDelay > 0) ReadyTimes.push_back(Time::Now() + SecondUseDelay);
    }
    // Makes the skill ready again after `duration` seconds. Replaces the earliest of the `ReadyTimes`.
    void StartCooldown(float duration) { *std::ranges::min_element(ReadyTimes) = Time::Now() + duration; }
    void StartCooldown() { StartCooldown(Cooldown); }
};
