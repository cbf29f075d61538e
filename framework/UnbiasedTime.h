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
// HasDayPassedSince(). Before you take something from the player, call HasCertainlyPassed().
//
// For example, a player sets the device's clock a week ahead, and restarts the device without a connection:
// - UtcNow() accepts only one day of this week. Until a time server responds, the game's clock is one day ahead.
// - The player claims the daily gift and buys a membership of 30 days. Both are stored with the time of tomorrow.
// - A time server responds and corrects the clock. The time since the restart is now an UncertainPeriod.
// - The start of the membership (a PeriodTime) is moved back by one day, so that the membership lasts exactly 30 days.
// - The gift (a GiftTime) keeps the time of tomorrow. So the player has to wait until the day after tomorrow for the
// next
//   gift, and no day grants two gifts.
namespace UnbiasedTime {

// Returns the time that a time server last reported, plus the time since then. The time while the device was off is
// measured by its own clock, and limited to at most a day until a server responds again.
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
bool HasCertainlyPassed(DateTime time);
// Whether a day has passed since `lastGrantTime`. Check this before you grant something that is available once a day.
bool HasDayPassedSince(DateTime lastGrantTime);

// Corrects a stored time that is too far in the future, because the clock was ahead when it was stored. The latest
// possible time is `UtcNow() + storedTime.Duration`. Does nothing while the clock is uncertain. Times of gifts that the
// player has claimed early stay unchanged, so that the player cannot claim them again.
void ClampFutureTime(StoredTime storedTime);

// Whether no time server has answered since the device was started.
bool IsUncertain();
// Sets the clock to the time that a time server reported.
void SetServerTime(DateTime serverTime);
// Returns the last uncertain period, so that the caller can correct all times that were stored during this period.
// Returns each period only once, and nullopt if there is no new one.
std::optional<UncertainPeriod> TakeUncertainPeriod();

}  // namespace UnbiasedTime
