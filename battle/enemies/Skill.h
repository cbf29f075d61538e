#pragma once
#include <functional>

#include "engine/base/Time.h"
#include "engine/world/Routine.h"

// A move that an enemy has beside its bite: when it may come, what it is, and how long it then rests.
struct Skill {
    float First = 0;  // seconds from the beginning of its life
    float Cooldown = 0;
    std::function<bool()> Wanted;  // whether it fits just now; always, if nobody asks
    std::function<Routine()> Do;   // warn, wait for the moment, strike, recover
    bool RestsAfter = false;       // the cooldown begins at the end, not at the start
    double ReadyAt = 0;            // game time

    bool IsReady() const { return Time::Now() >= ReadyAt && (!Wanted || Wanted()); }
    void Rest(float seconds) { ReadyAt = Time::Now() + seconds; }
};
