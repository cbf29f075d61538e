#pragma once
#include "content/database/Table.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"

ENUM(EventModeID, BattleFood, Christmas, Halloween, DailyBoss, Titan, NewHero)
EVENT(RequestChangeToEvent, 212, EventModeID)

// When an event is open.
struct EventModeEntity {
    EventModeID Id = EventModeID::BattleFood;
    std::string Name;
    int ZoneUnlockRequire = 0;    // the zone to complete first
    std::vector<int> DaysOfGame;  // the days of the player's own calendar on which it opens, from 1
    float Duration = 0;           // days
    DateTime ActiveDate;
    DateTime ExpiredDate;
    bool IsHoliday = false;  // every year between the dates
    FIELDS(Id, Name, ZoneUnlockRequire, DaysOfGame, Duration, ActiveDate, ExpiredDate, IsHoliday)
};

namespace Base {
extern Table<EventModeID, EventModeEntity> EventMode;
}
