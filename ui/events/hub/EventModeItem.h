#pragma once
#include "content/seasonal/EventMode.h"
#include "ui/events/spec/EventSpec.h"

// A row of the calendar, as it stands for this player.
struct EventModeItem {
    EventModeID Id = EventModeID::BattleFood;
    int ZoneUnlockRequire = 0;
    bool IsUnlock = false;

    static EventModeItem Of(EventModeID id);
    // Those that he has unlocked first, each group by how soon they end.
    static std::vector<EventModeItem> All();

    const EventSpec& Spec() const { return EventSpec::Of(GameEvent(Id)); }
    // The zone that he has to win first, as players read it.
    std::string Requirement() const;
};
