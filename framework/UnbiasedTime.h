#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/Fields.h"

EVENT(TimeCorrected, 1406)  // a time server has answered for the first time since the device was started

// A reference to a stored time, which may need a correction because the clock was wrong when the time was stored.
struct StoredTime {
    enum Kind {
        GiftTime,    // time of a daily gift; never corrected, so that a clock that was ahead earns no second gift
        PeriodTime,  // time of a period such as a membership; corrected, so that the period keeps its length
    };

    DateTime& Time;  // end of the period, or a single moment
    Kind Type = GiftTime;
    TimeSpan Duration = TimeSpan();  // length of the period; 0 if `Time` is a single moment
};

// A period in which the clock may have been wrong, because no time server had answered since the device was started.
struct UncertainPeriod {
    DateTime From, To;  // start and end, as returned by UtcNow()
    DateTime Truth;     // the correct time at the end of the period
    DateTime Certain;   // the last time before the period that a time server has confirmed
    FIELDS(From, To, Truth, Certain)

    // Corrects a time that was stored during this period.
    void CorrectTime(StoredTime storedTime) const;
};

// A clock that players cannot change by setting the device's clock. Before you grant something, call
// HasDayPassedSince(), and before you take something from the player, call HasCertainlyPassed(). An example of a wrong
// clock:
//
//     3 March, 08:00  The device restarts without a connection, and its clock has advanced by a week. UtcNow() accepts
//                     one day of that and returns 4 March, 08:00. The time is uncertain.
//     3 March, 09:00  The player claims the daily gift and buys a membership of 30 days. Both are stored with the time
//                     4 March, 09:00.
//     3 March, 20:00  A time server responds. The clock was a day ahead since the restart, so the time since then is an
//                     UncertainPeriod. The membership (Running) now starts on 3 March, 09:00, and ends a day earlier.
//                     The gift (Given) keeps its time, so the next one is available on 5 March, and no day has granted
//                     two gifts.
namespace UnbiasedTime {

// Returns the time that a time server last reported, plus the time since then. The time while the device was off is
// measured by its own clock, and limited to at most a day until a server responds again.
DateTime UtcNow();
// Returns when the player last used the game before the current visit. Ignores visits of less than a minute. Once the
// current visit has lasted 5 minutes, returns UtcNow().
DateTime GetLastVisitTime();

// Stores the current time. Call this whenever you store other times. Otherwise the clock can lose up to a minute when
// the device restarts, and the player could claim a gift twice.
void SaveCurrentTime();
// Calls SaveCurrentTime() if the last call was at least a minute ago. Call this in each step.
void SaveCurrentTimeIfMinutePassed();

// Whether `time` has certainly passed. Check this before you take something from the player, for example when an event
// or a membership ends. Until a time server responds, only times that a server confirmed earlier count as passed.
bool HasCertainlyPassed(DateTime time);
// Whether a day has passed since `lastGrantTime`. Check this before you grant something that is available once a day.
bool HasDayPassedSince(DateTime lastGrantTime);

// Limits a time that is impossibly far in the future to `UtcNow() + Duration`, so that the player does not wait too
// long. Does nothing while the time is uncertain. Does not change the times of gifts that the player claimed while the
// clock was ahead.
void ClampFutureTime(StoredTime storedTime);

// Whether no time server has answered since the device was started.
bool IsUncertain();
// Sets the clock to the time that a time server reported.
void SetServerTime(DateTime serverTime);
// Returns the last uncertain period if the times that were stored in it have not been corrected yet. Returns each
// period only once.
std::optional<UncertainPeriod> TakeUncertainPeriod();

}  // namespace UnbiasedTime
