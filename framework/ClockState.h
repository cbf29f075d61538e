#pragma once
#include "engine/base/Time.h"
#include "framework/UnbiasedTime.h"

// The state of the game's own clock, which UnbiasedTime stores. Unless a comment says otherwise, all times are results
// of UnbiasedTime::UtcNow(). Boot IDs come from Clock::GetBootId() and identify a start of the device.
struct ClockState {
    DateTime DeviceStart;  // when the device was started
    // The moment at which the state was stored.
    struct {
        int64_t BootId = 0;
        DateTime Time;
        DateTime DeviceTime;  // as shown by the device's own clock
    } Saved;
    // The last stored moment that a time server had confirmed.
    struct {
        int64_t BootId = 0;
        DateTime Time;
    } Confirmed;
    // The last pause between two visits. A restart of the device counts as a pause.
    struct {
        DateTime Start, End;
    } Pause;

    DateTime UncertainSince;             // start of the last period in which the clock was uncertain
    UncertainPeriod NewUncertainPeriod;  // the last uncertain period, until PopUncertainPeriod() returns it
    DateTime GiftsGrantedUntil;          // daily gifts were granted up to this time, because the clock was ahead
    FIELDS(StoredAs("Boot") = Saved.BootId, StoredAs("Started") = DeviceStart, StoredAs("Seen") = Saved.Time,
           StoredAs("Shown") = Saved.DeviceTime, StoredAs("Certain") = Confirmed.BootId,
           StoredAs("Vouched") = Confirmed.Time, StoredAs("Doubt") = UncertainSince, StoredAs("Left") = Pause.Start,
           StoredAs("CameBack") = Pause.End, StoredAs("Given") = GiftsGrantedUntil,
           StoredAs("Slip") = NewUncertainPeriod)

    // Whether no time server has responded since the device was started.
    bool IsUncertain() const { return Confirmed.BootId != Saved.BootId; }
    bool WasEverConfirmed() const { return Confirmed.Time != DateTime(); }

    // Return or set the current time. The clock counts with the device's uptime.
    DateTime GetTime() const { return DeviceStart.AddSeconds(Clock::GetDeviceUptime()); }
    void SetTime(DateTime now) { DeviceStart = now.AddSeconds(-Clock::GetDeviceUptime()); }

    // Continues the clock after a restart of the device. From then on, the clock is uncertain.
    void ContinueAfterRestart();
    // Sets the clock to the time that a time server reported. From then on, the clock is certain.
    void Correct(DateTime serverTime);
    // Sets `now` as the moment from which the clock continues after the next restart.
    void SetSavedTime(DateTime now);

    // Records that the player was away from the last stored moment until `end`.
    void AddPause(DateTime end);
    // Calls AddPause() if the last stored moment was long ago. The game saves every minute while it runs.
    void AddPauseIfPlayerWasAway(DateTime now);
    // Adapts the end of the last pause after the clock was changed by `correction`.
    void MovePauseEnd(TimeSpan correction);

private:
    void EndUncertainPeriod(DateTime uncorrectedTime, DateTime serverTime);
    void PreventRepeatedGifts(DateTime uncorrectedTime);
};

// Returns the state in the open profile. The reference always shows the latest state.
const ClockState& GetClockState();
void StoreClockState(const ClockState& state);
