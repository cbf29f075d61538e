#pragma once
#include <functional>
#include <optional>

#include "save/events/EventPeriods.h"

// The period in which an event is active, according to the trusted clock.
struct EventTimeWindow {
    std::function<DateTime()> GetEndTime;
    // Whether the player can open the event's screens. This is also possible for some days after the end of the event,
    // for example to spend the remaining tokens.
    std::function<bool()> IsInSeason = [] { return true; };
    int GraceDays = 0;            // days for which the shops stay open after the event
    bool IsAlwaysActive = false;  // whether the event never ends
    // Returns the start of the next event period, or nullopt if it is unknown.
    std::function<std::optional<DateTime>()> FindNextStart = [] { return std::nullopt; };

    // Returns the time until the event ends, or zero if the event is not active.
    TimeSpan GetTimeLeft() const;
    bool IsActive() const { return GetTimeLeft() > TimeSpan(); }
    DateTime GetShopEndTime() const;
    bool IsShopOpen() const;
    // Returns a translated text that says when the event returns, if the date is known.
    std::string GetNextEventStartMessage() const;
    // Returns a translated text with the remaining time of the event. After the event has ended, returns the remaining
    // time of its shops, or says that the event is over. Returns an empty string for events that are always active.
    std::string FormatCountdown(const std::string& translationKey, const std::string& color) const;

    // Returns the time window of an event that has a start and an end in the event calendar.
    static EventTimeWindow Create(GameEvent event);
};
