#pragma once
#include "content/seasonal/EventMode.h"
#include "ui/events/spec/EventSpec.h"

// A row of the calendar, as it stands for this player.
struct EventModeItem {
    EventModeID Id = EventModeID::BattleFood;
    int ZoneUnlockRequire = 0;
    bool IsUnlock = false;

    static EventModeItem Create(EventModeID id);
    // Those that he has unlocked first, each group by how soon they end.
    static std::vector<EventModeItem> GetAll();

    const EventSpec& GetSpec() const { return EventSpec::Get(GameEvent(Id)); }
    // The zone that he has to win first, as players read it.
    std::string GetRequirementText() const;
};
