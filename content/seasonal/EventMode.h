#pragma once
#include "content/database/Table.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"

ENUM(EventModeID, BattleFood, Christmas, Halloween, DailyBoss, Titan, NewHero)
EVENT(RequestChangeToEvent, 212, EventModeID)

// An event, the zone that unlocks it, and the days on which it is open.
struct EventModeEntity {
    EventModeID Id = EventModeID::BattleFood;
    std::string Name;
    int ZoneUnlockRequire = 0;    // zone that players have to complete first
    std::vector<int> DaysOfGame;  // days on which the event opens; 1 = the player's first day
    float Duration = 0;           // duration in days
    DateTime ActiveDate;
    DateTime ExpiredDate;
    bool IsHoliday = false;  // whether the event repeats every year between the two dates
    FIELDS(Id, Name, ZoneUnlockRequire, DaysOfGame, Duration, ActiveDate, ExpiredDate, IsHoliday)
};

namespace Base {
extern Table<EventModeID, EventModeEntity> EventMode;
}
