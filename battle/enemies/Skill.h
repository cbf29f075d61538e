#pragma once
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Time.h"
#include "engine/world/Routine.h"

// A special attack of an enemy with its condition and cooldown.
struct Skill {
    float FirstDelay = 0;   // seconds after the spawn until the skill is ready for its first use
    float SecondDelay = 0;  // seconds after the spawn until it is ready for a second use; 0 = only after the cooldown
    float Cooldown = 0;
    std::function<bool()> Condition;   // extra condition; empty = always true
    std::string Animation;             // animation of a simple skill
    std::function<void()> OnStrike;    // called at the "attack" event of `Animation`
    std::function<Routine()> Action;   // performs a skill with several steps; replaces `Animation` and `OnStrike`
    bool CooldownStartsAtEnd = false;  // whether the cooldown starts again when the skill ends
    std::vector<double> ReadyTimes;    // game time at which each cooldown ends

    bool IsReady() const { return Time::Now() >= std::ranges::min(ReadyTimes) && (!Condition || Condition()); }
    // Starts the cooldowns that begin when the enemy spawns.
    void StartInitialCooldowns() {
        ReadyTimes = {Time::Now() + FirstDelay};
        if (SecondDelay > 0) ReadyTimes.push_back(Time::Now() + SecondDelay);
    }
    // Restarts the cooldown that ends first.
    void StartCooldown(float duration) { *std::ranges::min_element(ReadyTimes) = Time::Now() + duration; }
    void StartCooldown() { StartCooldown(Cooldown); }
};
