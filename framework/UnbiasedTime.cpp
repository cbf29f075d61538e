// The game's own clock. It adds the device's uptime to a stored time, so that a change of the device's clock has no
// effect.
#include "framework/UnbiasedTime.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

namespace {
// Everything that the clock stores, as JSON under one key. Boot IDs come from Clock::GetBootId().
struct ClockState {
    int64_t SavedBootId = 0;             // boot ID when the state was stored
    DateTime DeviceStart;                // UtcNow() when the device was started
    DateTime SavedTime;                  // UtcNow() when the state was stored
    DateTime SavedDeviceTime;            // time of the device's own clock when the state was stored
    int64_t ConfirmedBootId = 0;         // boot ID when a time server last responded
    DateTime LastConfirmedTime;          // the last `SavedTime` that a time server had confirmed
    DateTime UncertainSince;             // start of the last period in which the clock was uncertain
    DateTime PauseStart, PauseEnd;       // the last pause between two visits; a restart of the device counts as a pause
    DateTime GiftsGrantedUntil;          // daily gifts were granted up to this time, because the clock was ahead
    UncertainPeriod NewUncertainPeriod;  // the last uncertain period, until PopUncertainPeriod() returns it
    FIELDS(StoredAs("Boot") = SavedBootId, StoredAs("Started") = DeviceStart, StoredAs("Seen") = SavedTime,
           StoredAs("Shown") = SavedDeviceTime, StoredAs("Certain") = ConfirmedBootId,
           StoredAs("Vouched") = LastConfirmedTime, StoredAs("Doubt") = UncertainSince, StoredAs("Left") = PauseStart,
           StoredAs("CameBack") = PauseEnd, StoredAs("Given") = GiftsGrantedUntil,
           StoredAs("Slip") = NewUncertainPeriod)

    bool IsUncertain() const { return ConfirmedBootId != SavedBootId; }
    // Changes the result of UtcNow().
    void SetCurrentTime(DateTime now) { DeviceStart = now.AddSeconds(-Clock::GetDeviceUptime()); }
    // Replaces the time of the uncorrected clock with the time of a server.
    void CorrectCurrentTime(DateTime uncorrectedTime, DateTime serverTime) {
        SetCurrentTime(serverTime);
        ConfirmedBootId = SavedBootId;
        const bool hadPause = PauseEnd != DateTime();
        if (hadPause) PauseEnd = PauseEnd + (serverTime - uncorrectedTime);
    }
};
constexpr const char* Key = "UnbiasedTime";
constexpr const char* OldKeys = "UnbiasedTime.";  // prefix; the first release stored each field under its own key

constexpr TimeSpan Minute = TimeSpan::FromMinutes(1), Day = TimeSpan::FromDays(1);
constexpr TimeSpan ShortestPause = TimeSpan::FromMinutes(5);

// If a device shows an earlier time, it has lost the time, for example because its battery was empty.
const DateTime EarliestPossible(2020, 1, 1);

// The stored text and its parsed content, cached so that UtcNow() does not have to parse the text.
std::string cachedText;
ClockState cached;

ClockState ReadOldKeys() {
    ClockState state;
    state.ForEachField([](const Field& field) {
        const std::string text = Preferences::GetText(OldKeys + std::string(field.Name));
        std::string error;
        if (!field.SetValue(text)) field.SetValue(ParseJson(text, error));  // only the last field is stored as JSON
    });
    return state;
}

ClockState Read(const std::string& text) {
    ClockState state;
    std::string error;
    if (text.empty()) state = ReadOldKeys();
    else if (!ReadValue(ParseJson(text, error), state)) LogError("[UnbiasedTime] The clock cannot be read: " + error);
    const bool isDamaged = state.DeviceStart == DateTime();
    if (isDamaged) state.SavedBootId = state.ConfirmedBootId = 0;  // continues as if the device had restarted
    return state;
}

// Stores the state under `Key`, and deletes the preferences in which the first release of the game stored it. All these
// changes are written together, so the state survives a crash.
void Store(const ClockState& state) {
    cached = state;
    cachedText = ToJson(MakeValue(state));
    Preferences::Set(Key, cachedText);
    for (const std::string& key : Preferences::GetKeys(OldKeys)) Preferences::Delete(key);
}

void StoreAt(DateTime now, ClockState state) {
    state.SavedTime = now;
    state.SavedDeviceTime = Clock::GetDeviceTime();
    if (!state.IsUncertain()) state.LastConfirmedTime = now;
    Store(state);
}

void AddPause(ClockState& state, DateTime end) {
    const bool wasBriefVisit = state.SavedTime - state.PauseEnd < Minute;
    if (!wasBriefVisit) state.PauseStart = state.SavedTime;
    state.PauseEnd = end;
}

// Estimates the time after a restart. The device's clock may have been changed, so at most one day is added to the last
// known time.
DateTime TimeAfterRestart(const ClockState& last) {
    if (last.SavedTime < EarliestPossible) return std::max(last.SavedTime, Clock::GetDeviceTime());
    return last.SavedTime + std::clamp(Clock::GetDeviceTime() - last.SavedDeviceTime, TimeSpan(), Day);
}

void ContinueAfterRestart(ClockState state) {
    const DateTime now = TimeAfterRestart(state);
    if (state.SavedTime != DateTime()) AddPause(state, now);
    if (!state.IsUncertain()) state.UncertainSince = now;
    state.SavedBootId = Clock::GetBootId();
    state.SetCurrentTime(now);
    StoreAt(now, state);
}

// Returns the clock's state in the open profile. Also updates the stored state if the device has restarted or another
// profile was opened.
const ClockState& State() {
    const std::string text = Preferences::GetText(Key);
    if (text.empty() || text != cachedText) Store(Read(text));  // another profile was opened
    if (cached.SavedBootId != Clock::GetBootId()) ContinueAfterRestart(cached);
    return cached;
}

// Records the period in which the clock may have been wrong. This period ends now. Also records that the player may
// already have claimed the daily gifts of all days up to `uncorrectedTime`.
void RecordUncertainPeriod(ClockState& state, DateTime uncorrectedTime, DateTime serverTime) {
    state.NewUncertainPeriod = {.Start = state.UncertainSince,
                                .End = uncorrectedTime,
                                .CorrectEnd = serverTime,
                                .LastConfirmedTime = state.LastConfirmedTime};
    // If no time server had ever responded before, `uncorrectedTime` can be years in the future. Do not record it as
    // the time of a daily gift then, because the player would have to wait for years until the next gift.
    const bool wasEverCertain = state.LastConfirmedTime != DateTime();
    if (wasEverCertain) state.GiftsGrantedUntil = std::max(uncorrectedTime, state.GiftsGrantedUntil);
}
}  // namespace

DateTime UnbiasedTime::UtcNow() { return State().DeviceStart.AddSeconds(Clock::GetDeviceUptime()); }

DateTime UnbiasedTime::GetLastVisitTime() {
    const DateTime now = UtcNow();
    return now - State().PauseEnd < ShortestPause ? State().PauseStart : now;
}

void UnbiasedTime::SaveCurrentTime() {
    const DateTime now = UtcNow();
    ClockState state = State();
    if (now - state.SavedTime >= ShortestPause) AddPause(state, now);
    StoreAt(now, state);
}

void UnbiasedTime::SaveCurrentTimeIfMinutePassed() {
    if (UtcNow() - State().SavedTime >= Minute) SaveCurrentTime();
}

bool UnbiasedTime::HasPassedOnTrustedClock(DateTime time) {
    if (!IsUncertain()) return time <= UtcNow();
    const bool wasEverCertain = State().LastConfirmedTime != DateTime();
    return wasEverCertain && time <= State().LastConfirmedTime;
}

bool UnbiasedTime::HasDayPassedSince(DateTime lastGrantTime) { return UtcNow() - lastGrantTime >= Day; }

void UnbiasedTime::ClampFutureTime(StoredTimeReference storedTime) {
    if (IsUncertain()) return;
    const DateTime latest = UtcNow() + storedTime.Duration,
                   latestGift = State().GiftsGrantedUntil + storedTime.Duration;
    if (storedTime.Time > std::max(latest, latestGift)) storedTime.Time = latest;
}

bool UnbiasedTime::IsUncertain() { return State().IsUncertain(); }

void UnbiasedTime::SetServerTime(DateTime serverTime) {
    // SaveCurrentTime() also measures how long the game was not running. Call it before the clock is corrected, because
    // the correction would change the measured duration.
    SaveCurrentTime();
    const DateTime uncorrectedTime = UtcNow();
    const bool wasUncertain = IsUncertain();
    ClockState state = State();
    if (wasUncertain) RecordUncertainPeriod(state, uncorrectedTime, serverTime);
    state.CorrectCurrentTime(uncorrectedTime, serverTime);
    StoreAt(serverTime, state);
    if (wasUncertain) On::TimeCorrected.Post();
}

std::optional<UncertainPeriod> UnbiasedTime::PopUncertainPeriod() {
    ClockState state = State();
    const UncertainPeriod period = state.NewUncertainPeriod;
    const bool hasPeriod = period.End != DateTime();
    if (!hasPeriod) return {};
    state.NewUncertainPeriod = {};
    Store(state);
    return period;
}

void UncertainPeriod::CorrectTime(StoredTimeReference storedTime) const {
    const DateTime start = storedTime.Time - storedTime.Duration;
    const bool isInDoubt = LastConfirmedTime < start && Start <= start && start <= End;
    if (isInDoubt && storedTime.Type == StoredTimeReference::PeriodTime)
        storedTime.Time = std::max(start + (CorrectEnd - End), LastConfirmedTime) + storedTime.Duration;
}
