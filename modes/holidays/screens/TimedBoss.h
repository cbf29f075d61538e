#pragma once
#include "engine/base/Event.h"
#include "engine/base/Fields.h"

ENUM(HolidayBoss, GrimReaper, Santa)

// Describes a boss that leaves after a limited time.
struct TimedBoss {
    int Id = 0;                  // enemy ID
    int Lifetime = 0;            // seconds until it leaves
    int WarningTime = 0;         // remaining seconds at which the game warns the player
    bool HasRedClock = false;    // whether the clock turns red after the warning
    Event<int>& ClockTickEvent;  // posted every second with the remaining seconds
    std::string TermPrefix;      // prefix of the text keys

    static TimedBoss GetSettings(HolidayBoss boss);
};
