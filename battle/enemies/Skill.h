#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "engine/base/Time.h"
#include "engine/world/Routine.h"

// A move that an enemy has beside its bite: when it may come, what it is, and how long it then rests.
struct Skill {
    float FirstDelay = 0;   // seconds from the beginning of its life
    float SecondDelay = 0;  // the same, where it has a second cooldown that runs beside the first; 0: it has none
    float Cooldown = 0;
    std::function<bool()> Condition;   // whether it fits just now; always, if nobody asks
    std::function<Routine()> Action;   // warn, wait for the moment, strike, recover
    bool CooldownStartsAtEnd = false;  // the cooldown begins at the end, not at the start
    std::vector<double> ReadyTimes;    // game time at which each cooldown ends

    bool IsReady() const { return Time::Now() >= std::ranges::min(ReadyTimes) && (!Condition || Condition()); }
    void StartFirstCooldowns() {
        ReadyTimes = {Time::Now() + FirstDelay};
        if (SecondDelay > 0) ReadyTimes.push_back(Time::Now() + SecondDelay);
    }
    // Begins the cooldown anew that has ended, or would end next.
    void StartCooldown(float duration) { *std::ranges::min_element(ReadyTimes) = Time::Now() + duration; }
};
