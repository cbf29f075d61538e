#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/Fields.h"

EVENT(TimeCorrected, 1406)  // a time server has responded for the first time since the device was started

// A reference to a stored time, which may need a correction because the clock was wrong when the time was stored.
struct StoredTimeReference {
    enum Kind {
        GiftTime,    // time of a daily gift; never corrected, so that a clock that was ahead earns no second gift
        PeriodTime,  // time of a period such as a membership; corrected, so that the period keeps its length
    };

    DateTime& Time;  // end of the period, or a single moment
    Kind Type = GiftTime;
    TimeSpan Duration = TimeSpan();  // length of the period; 0 if `Time` is a single moment
};

// A period in which the clock may have been wrong, because no time server had responded since the device was started.
struct UncertainPeriod {
    DateTime Start, End;         // as returned by UtcNow()
    DateTime CorrectEnd;         // the time of the server at the end of the period
    DateTime LastConfirmedTime;  // the last time before the period that a time server has confirmed
    FIELDS(StoredAs("From") = Start, StoredAs("To") = End, StoredAs("Truth") = CorrectEnd,
           StoredAs("Certain") = LastConfirmedTime)

    // Corrects a time that was stored during this period.
    void CorrectTime(StoredTimeReference storedTime) const;
};

// A clock that players cannot change by setting the device's clock. It continues from the time that a time server last
// reported, and counts with the device's uptime, which players cannot change either. Only a restart of the device
// leaves a gap, because nobody knows how long the device was off. Until a time server responds again, the clock is
// uncertain: it may be ahead, but by at most one day for each restart. When the server responds, the times that were
// stored in this period are corrected.
//
// For example, on March 1, a player sets the device's clock to March 8 and restarts the device without a connection:
// - UtcNow() accepts at most one day of this week, so it returns March 2.
// - The player claims the daily gift and buys a membership for 30 days. Both are stored with the date March 2.
// - A time server responds, and UtcNow() returns March 1 again. The time since the restart is now an UncertainPeriod.
// - The start of the membership (a PeriodTime) is corrected to March 1, so that the membership lasts exactly 30 days.
// - The gift (a GiftTime) keeps the date March 2, so the next gift is available on March 3. No day grants two gifts.
//
// Before you grant something, call HasDayPassedSince(). Before you take something from the player, call
// HasPassedOnTrustedClock().
namespace UnbiasedTime {

DateTime UtcNow();
// Returns when the player last used this profile, to compare it with a cloud save. Ignores visits of less than a
// minute, and the first 5 minutes of the current visit.
DateTime GetLastVisitTime();

// Stores the current time. Call this whenever you store other times. Otherwise the clock can lose up to a minute when
// the device restarts, and the player could claim a gift twice.
void SaveCurrentTime();
// Calls SaveCurrentTime() if the last call was at least a minute ago. Call this in each step.
void SaveCurrentTimeIfMinutePassed();

// Whether `time` has certainly passed. Check this before you take something from the player, for example when an event
// or a membership ends. Until a time server responds, only times that a server confirmed earlier count as passed.
bool HasPassedOnTrustedClock(DateTime time);
// Whether a day has passed since `lastGrantTime`. Check this before you grant something that is available once a day.
bool HasDayPassedSince(DateTime lastGrantTime);

// Whether a stored time is later than it can be, because the clock was ahead when it was stored. Returns false while
// IsUncertain() returns true.
bool IsImpossiblyLate(DateTime storedTime);
// Corrects a time that was stored while the clock was ahead. A single moment cannot be later than UtcNow(), and a
// period cannot start later than UtcNow(). If the stored moment or period is later, moves it to UtcNow(). There are two
// exceptions:
// - While IsUncertain() returns true, no time is changed.
// - If the player has claimed a daily gift too early, the time of this gift is kept, so that the player cannot claim
//   the gift again.
void ClampFutureTime(StoredTimeReference storedTime);

// Whether no time server has responded since the device was started.
bool IsUncertain();
// Sets the clock to the time that a time server reported.
void SetServerTime(DateTime serverTime);
// Returns the last uncertain period, so that the caller can correct all times that were stored during this period.
// Returns each period only once. Returns nullopt if there is no new period.
std::optional<UncertainPeriod> PopUncertainPeriod();

}  // namespace UnbiasedTime
