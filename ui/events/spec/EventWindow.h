#pragma once
#include <functional>
#include <optional>

#include "save/events/EventPeriods.h"

// When an event runs, by the trusted clock.
struct EventWindow {
    std::function<DateTime()> GetEndTime;
    // It has begun and its record still counts: that may be a little longer than it runs.
    std::function<bool()> IsInSeason = [] { return true; };
    int GraceDays = 0;         // for which its shops stay open after the end
    bool IsPermanent = false;  // one turn follows the other, and nothing ends with them
    // The first day of its next turn, if that is known.
    std::function<std::optional<DateTime>()> FindNextStart = [] { return std::nullopt; };

    // Nothing once it is over, or before it begins.
    TimeSpan GetTimeLeft() const;
    bool IsActive() const { return GetTimeLeft() > TimeSpan(); }
    DateTime GetShopEndTime() const;
    bool IsShopOpen() const;
    // As players read it: when it comes back.
    std::string GetReturnText() const;
    // The same: what is left of the event, then of its shops, or that it is over. Empty if nothing ends.
    std::string FormatCountdown(const std::string& term, const std::string& color) const;

    // One that comes and goes with the event's turns.
    static EventWindow Create(GameEvent event);
};
