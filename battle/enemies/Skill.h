#pragma once
#include <functional>

#include "engine/Routine.h"
#include "engine/Time.h"

// A move that an enemy has beside its bite: when it may come, what it is, and how long it then rests.
//
//     Skills = {{.First = 6, .Cooldown = 6, .Do = [this] { return Volley(); }},
//               {.Cooldown = 10, .Wanted = [this] { return Hp < MaxHp / 2; }, .Do = [this] { return Leap(); }}};
struct Skill {
    float First = 0;  // seconds after it has appeared
    float Cooldown = 0;
    enum { Start, End } RestsFrom = Start;
    std::function<bool()> Wanted;  // whether it fits just now; always, if nobody asks
    std::function<Routine()> Do;   // warn, wait for the moment, strike, recover

    bool IsReady() const { return Time::Now() >= readyAt && (!Wanted || Wanted()); }
    void Rest(float seconds) { readyAt = Time::Now() + seconds; }

private:
    double readyAt = 0;
};
