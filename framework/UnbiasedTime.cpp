#include "framework/UnbiasedTime.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

namespace {
// Everything that the clock stores, as JSON under one key. Never rename a field, because the names are stored too.
struct ClockState {
    int64_t Boot = 0;         // Clock::GetBootId() when the state was stored
    DateTime Started;         // UtcNow() when the device was started
    DateTime Seen;            // UtcNow() when the state was stored
    DateTime Shown;           // time of the device's own clock when the state was stored
    int64_t Certain = 0;      // Clock::GetBootId() when a time server last responded
    DateTime Vouched;         // the last `Seen` that a time server had confirmed
    DateTime Doubt;           // start of the last period in which the clock was uncertain
    DateTime Left, CameBack;  // start and end of the last pause; a restart of the device counts as a pause
    DateTime Given;           // daily gifts were granted up to this time, because the clock was ahead
    UncertainPeriod Slip;     // the last uncertain period, until PopUncertainPeriod() returns it
    FIELDS(Boot, Started, Seen, Shown, Certain, Vouched, Doubt, Left, CameBack, Given, Slip)

    bool IsUncertain() const { return Certain != Boot; }
    // Changes the result of UtcNow().
    void SetCurrentTime(DateTime now) { Started = now.AddSeconds(-Clock::GetDeviceUptime()); }
    // Replaces the time of the uncorrected clock with the time of a server.
    void CorrectCurrentTime(DateTime uncorrectedTime, DateTime serverTime) {
        SetCurrentTime(serverTime);
        Certain = Boot;
        const bool hadPause = CameBack != DateTime();
        if (hadPause) CameBack = CameBack + (serverTime - uncorrectedTime);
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
        if (!field.SetValue(text)) field.SetValue(ParseJson(text, error));  // only the field `Slip` is stored as JSON
    });
    return state;
}

ClockState Read(const std::string& text) {
    ClockState state;
    std::string error;
    if (text.empty()) state = ReadOldKeys();
    else if (!ReadValue(ParseJson(text, error), state)) LogError("[UnbiasedTime] The clock cannot be read: " + error);
    const bool isDamaged = state.Started == DateTime();
    if (isDamaged) state.Boot = state.Certain = 0;  // continues as if the device had restarted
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
    state.Seen = now;
    state.Shown = Clock::GetDeviceTime();
    if (!state.IsUncertain()) state.Vouched = now;
    Store(state);
}

void AddPause(ClockState& state, DateTime end) {
    const bool wasBriefVisit = state.Seen - state.CameBack < Minute;
    if (!wasBriefVisit) state.Left = state.Seen;
    state.CameBack = end;
}

// Estimates the time after a restart. The device's clock may have been changed, so at most one day is added to the last
// known time.
DateTime TimeAfterRestart(const ClockState& last) {
    if (last.Seen < EarliestPossible) return std::max(last.Seen, Clock::GetDeviceTime());
    return last.Seen + std::clamp(Clock::GetDeviceTime() - last.Shown, TimeSpan(), Day);
}

void ContinueAfterRestart(ClockState state) {
    const DateTime now = TimeAfterRestart(state);
    if (state.Seen != DateTime()) AddPause(state, now);
    if (!state.IsUncertain()) state.Doubt = now;
    state.Boot = Clock::GetBootId();
    state.SetCurrentTime(now);
    StoreAt(now, state);
}

// Returns the clock's state in the open profile. Also updates the stored state if the device has restarted or another
// profile was opened.
const ClockState& State() {
    const std::string text = Preferences::GetText(Key);
    if (text.empty() || text != cachedText) Store(Read(text));  // another profile was opened
    if (cached.Boot != Clock::GetBootId()) ContinueAfterRestart(cached);
    return cached;
}

// Records the period in which the clock may have been wrong. This period ends now. Also records that the player may
// already have claimed the daily gifts of all days up to `uncorrectedTime`.
void RecordUncertainPeriod(ClockState& state, DateTime uncorrectedTime, DateTime serverTime) {
    state.Slip = {.From = state.Doubt, .To = uncorrectedTime, .Truth = serverTime, .Certain = state.Vouched};
    // If no time server had ever responded before, `uncorrectedTime` can be years in the future. Do not record it as
    // the time of a daily gift then, because the player would have to wait for years until the next gift.
    const bool wasEverCertain = state.Vouched != DateTime();
    if (wasEverCertain) state.Given = std::max(uncorrectedTime, state.Given);
}
}  // namespace

DateTime UnbiasedTime::UtcNow() { return State().Started.AddSeconds(Clock::GetDeviceUptime()); }

DateTime UnbiasedTime::GetLastVisitTime() {
    const DateTime now = UtcNow();
    return now - State().CameBack < ShortestPause ? State().Left : now;
}

void UnbiasedTime::SaveCurrentTime() {
    const DateTime now = UtcNow();
    ClockState state = State();
    if (now - state.Seen >= ShortestPause) AddPause(state, now);
    StoreAt(now, state);
}

void UnbiasedTime::SaveCurrentTimeIfMinutePassed() {
    if (UtcNow() - State().Seen >= Minute) SaveCurrentTime();
}

bool UnbiasedTime::HasPassedOnTrustedClock(DateTime time) {
    if (!IsUncertain()) return time <= UtcNow();
    const bool wasEverCertain = State().Vouched != DateTime();
    return wasEverCertain && time <= State().Vouched;
}

bool UnbiasedTime::HasDayPassedSince(DateTime lastGrantTime) { return UtcNow() - lastGrantTime >= Day; }

void UnbiasedTime::ClampFutureTime(StoredTimeReference storedTime) {
    if (IsUncertain()) return;
    const DateTime latest = UtcNow() + storedTime.Duration, latestGift = State().Given + storedTime.Duration;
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
    const UncertainPeriod period = state.Slip;
    const bool hasPeriod = period.To != DateTime();
    if (!hasPeriod) return {};
    state.Slip = {};
    Store(state);
    return period;
}

void UncertainPeriod::CorrectTime(StoredTimeReference storedTime) const {
    const DateTime start = storedTime.Time - storedTime.Duration;
    const bool isInDoubt = Certain < start && From <= start && start <= To;
    if (isInDoubt && storedTime.Type == StoredTimeReference::PeriodTime)
        storedTime.Time = std::max(start + (Truth - To), Certain) + storedTime.Duration;
}
