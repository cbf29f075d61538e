#pragma once
#include <functional>

#include "engine/base/DateTime.h"

// The turn of an event whose dates the game's operator gives, as they were last fetched. Only their months and days
// say whether it is on.
struct Season {
    DateTime Start, End;
    int GraceDays = 0;  // after its last one, on which what it brought can still be claimed and spent

    static Season Halloween();
    static Season Pizza();
    static Season Bingo();
    static Season Wheel();
    static Season BattlePass();
    static Season HeroPass();

    bool IsOn() const;
    // It is on, or in its days of grace.
    bool Lasts() const;

    // Keeps a record in step with the calendar. `keptEnd` is the record's note of the turn that it belongs to: until
    // that is over it stands, whatever the dates say; after that it is reset, even if the next turn is on already.
    void Follow(DateTime& keptEnd, const std::function<void()>& reset) const;
};
