#include "framework/UnbiasedTime.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

namespace {
// Everything that the clock stores, as JSON under one key. Never rename a field, because the names are stored too.
struct ClockState {
    int64_t Boot = 0;         // Clock::Boot() when the state was stored
    DateTime Started;         // UtcNow() when the device was started
    DateTime Seen;            // UtcNow() when the state was stored
    DateTime Shown;           // the device's clock at that moment
    int64_t Certain = 0;      // Clock::Boot() when a time server last answered
    DateTime Vouched;         // the last `Seen` that a time server had confirmed
    DateTime Doubt;           // start of the last period in doubt
    DateTime Left, CameBack;  // start and end of the last pause; a restart of the device counts as a pause
    DateTime Given;           // gifts were granted up to this time, because the clock was ahead
    TimeSlip Slip;            // the last period in doubt, until TakeSlip() returns it
    FIELDS(Boot, Started, Seen, Shown, Certain, Vouched, Doubt, Left, CameBack, Given, Slip)
};
constexpr const char* Key = "UnbiasedTime";
constexpr const char* OldKeys = "UnbiasedTime.";  // prefix; the first release stored each field under its own key

constexpr TimeSpan Minute = TimeSpan::FromMinutes(1), Day = TimeSpan::FromDays(1);
constexpr TimeSpan ShortestPause = TimeSpan::FromMinutes(5);

// A device that shows an earlier time has lost it, for example because its battery was empty.
const DateTime EarliestPossible(2020, 1, 1);

// The stored text and its content, so that UtcNow() does not have to parse it.
std::string cachedText;
ClockState cached;

ClockState ReadOldKeys() {
    ClockState state;
    state.EachField([](const Field& field) {
        const std::string text = Preferences::Text(OldKeys + std::string(field.Name));
        std::string error;
        if (!field.Read(text)) field.Read(FromJson(text, error));  // only `Slip` is JSON
    });
    return state;
}

ClockState Read(const std::string& text) {
    ClockState state;
    std::string error;
    if (text.empty()) state = ReadOldKeys();
    else if (!ReadValue(FromJson(text, error), state)) LogError("[UnbiasedTime] The clock cannot be read: " + error);
    const bool isDamaged = state.Started == DateTime();
    if (isDamaged) state.Boot = state.Certain = 0;  // continues as after a restart
    return state;
}

// Deletes the old keys in the same transaction, so that a crash leaves either them or the new key.
void Store(const ClockState& state) {
    cached = state;
    cachedText = ToJson(WriteValue(state));
    Preferences::Set(Key, cachedText);
    for (const std::string& key : Preferences::Keys(OldKeys)) Preferences::Delete(key);
}

void StoreAt(DateTime now, ClockState state) {
    state.Seen = now;
    state.Shown = Clock::Device();
    if (state.Certain == state.Boot) state.Vouched = now;
    Store(state);
}

void AddPause(ClockState& state, DateTime end) {
    const bool wasBriefVisit = state.Seen - state.CameBack < Minute;
    if (!wasBriefVisit) state.Left = state.Seen;
    state.CameBack = end;
}

// Only the device's own clock measured how long the device was off, and it may be wrong.
DateTime TimeAfterRestart(const ClockState& last) {
    if (last.Seen < EarliestPossible) return std::max(last.Seen, Clock::Device());
    return last.Seen + std::clamp(Clock::Device() - last.Shown, TimeSpan(), Day);
}

void ContinueAfterRestart(ClockState state) {
    const DateTime now = TimeAfterRestart(state);
    if (state.Seen != DateTime()) AddPause(state, now);
    const bool wasInDoubt = state.Certain != state.Boot;
    if (!wasInDoubt) state.Doubt = now;
    state.Boot = Clock::Boot();
    state.Started = now.AddSeconds(-Clock::Uptime());
    StoreAt(now, state);
}

// Returns the state of the open profile. Writes only if the device has restarted or the profile is new.
const ClockState& State() {
    const std::string text = Preferences::Text(Key);
    if (text.empty() || text != cachedText) Store(Read(text));  // another profile was opened
    if (cached.Boot != Clock::Boot()) ContinueAfterRestart(cached);
    return cached;
}
}  // namespace

DateTime UnbiasedTime::UtcNow() { return State().Started.AddSeconds(Clock::Uptime()); }

DateTime UnbiasedTime::LastUsed() {
    const DateTime now = UtcNow();
    return now - State().CameBack < ShortestPause ? State().Left : now;
}

void UnbiasedTime::Remember() {
    const DateTime now = UtcNow();
    ClockState state = State();
    if (now - state.Seen >= ShortestPause) AddPause(state, now);
    StoreAt(now, state);
}

void UnbiasedTime::RememberEachMinute() {
    if (UtcNow() - State().Seen >= Minute) Remember();
}

bool UnbiasedTime::IsOver(DateTime end) {
    if (!IsInDoubt()) return end <= UtcNow();
    const bool wasEverCertain = State().Vouched != DateTime();
    return wasEverCertain && end <= State().Vouched;
}

bool UnbiasedTime::HasNewDay(DateTime lastGiven) { return UtcNow() - lastGiven >= Day; }

void UnbiasedTime::KeepPossible(NotedTime noted) {
    if (IsInDoubt()) return;
    const DateTime latest = UtcNow() + noted.Length, latestGift = State().Given + noted.Length;
    if (noted.At > std::max(latest, latestGift)) noted.At = latest;
}

bool UnbiasedTime::IsInDoubt() { return State().Certain != State().Boot; }

void UnbiasedTime::Correct(DateTime now) {
    Remember();  // a pause that has just ended is measured by the uncorrected time
    const DateTime uncorrected = UtcNow();
    const bool wasInDoubt = IsInDoubt();
    ClockState state = State();
    if (wasInDoubt) {
        state.Slip = {.From = state.Doubt, .To = uncorrected, .Truth = now, .Certain = state.Vouched};
        // If no server had ever answered, the clock was wrong from the beginning and has granted no gift early.
        const bool wasEverCertain = state.Vouched != DateTime();
        if (wasEverCertain) state.Given = std::max(uncorrected, state.Given);
    }
    state.Certain = state.Boot;
    state.Started = now.AddSeconds(-Clock::Uptime());
    if (state.CameBack != DateTime()) state.CameBack = state.CameBack + (now - uncorrected);
    StoreAt(now, state);
    if (wasInDoubt) On::TimeCorrected.Post();
}

std::optional<TimeSlip> UnbiasedTime::TakeSlip() {
    ClockState state = State();
    const TimeSlip slip = std::exchange(state.Slip, {});
    if (slip.To == DateTime()) return {};
    Store(state);
    return slip;
}

void TimeSlip::SetRight(NotedTime noted) const {
    const DateTime start = noted.At - noted.Length;
    const bool isInDoubt = Certain < start && From <= start && start <= To;
    if (isInDoubt && noted.What == NotedTime::Running)
        noted.At = std::max(start + (Truth - To), Certain) + noted.Length;
}
