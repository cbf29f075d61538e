#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "engine/base/Time.h"
#include "engine/world/Routine.h"

// A move that an enemy has beside its bite: when it may come, what it is, and how long it then rests.
struct Skill {
    float First = 0;   // seconds from the beginning of its life
    float Second = 0;  // the same, where it has a second cooldown that runs beside the first; 0: it has none
    float Cooldown = 0;
    std::function<bool()> Wanted;  // whether it fits just now; always, if nobody asks
    std::function<Routine()> Do;   // warn, wait for the moment, strike, recover
    bool RestsAfter = false;       // the cooldown begins at the end, not at the start
    std::vector<double> ReadyAt;   // game time at which each cooldown ends

    bool IsReady() const { return Time::Now() >= std::ranges::min(ReadyAt) && (!Wanted || Wanted()); }
    void RestBeforeFirst() {
        ReadyAt = {Time::Now() + First};
        if (Second > 0) ReadyAt.push_back(Time::Now() + Second);
    }
    // Begins the cooldown anew that has ended, or would end next.
    void Rest(float seconds) { *std::ranges::min_element(ReadyAt) = Time::Now() + seconds; }
};
