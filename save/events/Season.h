#pragma once
#include <optional>

#include "engine/base/DateTime.h"

// One time that an event is on.
struct Turn {
    DateTime Start, End;
};

// When an event is on, by the dates as they are known now. Where the game's operator gives them, only their months and
// days count.
struct Season {
    DateTime Start, End;
    int GraceDays = 0;  // after its last one, on which what it brought can still be claimed and spent
    // Its end is the first moment that is no longer part of it; else its last day is whole.
    bool EndsAtMidnight = false;

    static Season Halloween();
    static Season Pizza();
    static Season Bingo();
    static Season Wheel();
    static Season BattlePass();
    static Season HeroPass();
    // Those of the game's own calendar, and of the banner, where one turn follows the other.
    static Season Christmas();
    static Season NewHero();

    bool IsOn() const;
    // It is on, or in its days of grace.
    bool Lasts() const { return Current().has_value(); }
    // The turn that lasts now, its days of grace included.
    std::optional<Turn> Current() const;
    // When the grace is over of a turn that ended then.
    DateTime Closes(DateTime end) const;
};
