#pragma once
#include "content/seasonal/EventMode.h"
#include "ui/events/spec/EventSpec.h"

// An event of the calendar, and whether the player has unlocked it.
struct EventModeItem {
    EventModeID Id = EventModeID::BattleFood;
    int ZoneUnlockRequire = 0;
    bool IsUnlock = false;

    static EventModeItem Create(EventModeID id);
    // Returns all events. Unlocked events come first. Both groups are sorted by remaining time, which is 0 for events
    // that are out of season.
    static std::vector<EventModeItem> GetAll();

    const EventSpec& GetSpec() const { return EventSpec::Get(GameEvent(Id)); }
    // Returns a translated text with the zone that the player has to complete first.
    std::string GetUnlockRequirementText() const;
};
