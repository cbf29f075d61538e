#pragma once
#include "engine/base/Event.h"
#include "engine/base/Fields.h"

ENUM(HolidayBoss, GrimReaper, Santa)

// What the screens know of a boss who stays only for a while.
struct TimedBoss {
    int Id = 0;                // as an enemy
    int Lifetime = 0;          // seconds
    int EscapeAt = 0;          // with so many left, the player is told to hurry
    bool HasRedClock = false;  // his clock, from then on
    Event<int>& Clock;         // tells the seconds that are left
    std::string TermPrefix;    // how the terms of his texts begin

    static TimedBoss Get(HolidayBoss boss);
};
