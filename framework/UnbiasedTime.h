#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/Fields.h"

EVENT(TimeCorrected, 1406)  // it was in doubt, and a time server has set it right

// A moment that the game has noted, or the end of what began then and lasts so long. The clock may have been wrong.
struct NotedTime {
    enum Kind {
        Given,    // when he last got something: if the clock was ahead, he waits for the next
        Running,  // what began then runs on as long as it was to run
    };

    DateTime& At;
    Kind What = Given;
    TimeSpan Length = TimeSpan();
};

// A stretch of time in which the game went by a clock that may have been wrong.
struct TimeSlip {
    DateTime From, To;  // as UtcNow() told it
    DateTime Truth;     // when it ended
    DateTime Certain;   // the last moment before it that was certain
    FIELDS(From, To, Truth, Certain)

    // Moves what began then along.
    void SetRight(NotedTime noted) const;
};

// The time that nobody moves by turning the device's clock. It alone knows what may be believed: whoever takes or gives
// something asks the question that stands here for it, and has no rule of his own about clocks.
//
//     3 March, 08:00  The device starts anew without a connection, and its clock has gone on by a week. One day of that
//                     is believed: UtcNow() says 4 March, 08:00, and goes on from there.
//     an hour later   The player takes his daily gift, and begins a membership of 30 days. Both are noted for 4 March,
//                     09:00.
//     3 March, 20:00  A time server answers. From 4 March, 08:00 to 20:00 the game was a day ahead: that is the
//                     TimeSlip. The membership (Running) began on 3 March, 09:00, and ends a day earlier than noted.
//                     The gift (Given) stays where it is noted, so that the next one comes on 5 March: none was given
//                     for nothing.
namespace UnbiasedTime {

// What a time server last said, and the time since then. While the device was off only its own clock ran: until a
// server answers again, that counts by how far it has gone on, for one day at most, and never turns this time back.
DateTime UtcNow();
// When the game last ran for more than a moment: now, unless it has only just begun or come back to the foreground.
DateTime LastUsed();
// Writes that moment down, else up to a minute is forgotten at a restart. What is noted now can then be set right.
void Remember();

// Before something is taken from the player, as by an event's end, a new season or a membership that has run out:
// whether it is certain that this moment has passed. Only a server's word makes it so.
bool IsOver(DateTime end);
// Before something is given that comes once a day: whether a day has passed since it was last given.
bool HasNewDay(DateTime lastGiven);

// None can lie further ahead than its length, or than the days that he has lived through by turning the clock: what was
// given too early is not given again. Beyond that whoever waits for it would wait in vain.
void KeepPossible(NotedTime noted);

// No server has answered since the device was last started.
bool IsInDoubt();
// Sets it right, by the word of a time server.
void Correct(DateTime now);
// By how much it was wrong since a server last answered, if what was noted meanwhile has not yet been set right.
std::optional<TimeSlip> TakeSlip();

}  // namespace UnbiasedTime
