#pragma once
#include "engine/base/Event.h"
#include "engine/base/Fields.h"

ENUM(HolidayBoss, GrimReaper, Santa)

// What the screens know of a boss who stays only for a while.
struct TimedBoss {
    int Id = 0;             // as an enemy
    int Life = 0;           // seconds
    int EscapeAt = 0;       // with so many left, the player is told to hurry
    bool TurnsRed = false;  // his clock, from then on
    Event<int>& Clock;      // tells the seconds that are left
    std::string Terms;      // how the terms of his texts begin

    static TimedBoss Of(HolidayBoss boss);
};
