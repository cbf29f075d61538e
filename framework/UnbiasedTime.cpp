#include "framework/UnbiasedTime.h"

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"

namespace {
// Which run of the device it was, when that began, and the run in which a time server said so.
constexpr const char *BootKey = "UnbiasedTime.Boot", *StartedKey = "UnbiasedTime.Started",
                     *CertainKey = "UnbiasedTime.Certain";
// The latest time that the game has gone by, and the latest of which a server's word made it certain; to the minute.
constexpr const char *SeenKey = "UnbiasedTime.Seen", *VouchedKey = "UnbiasedTime.Vouched";
// What the device's clock showed at the first of these.
constexpr const char* ShownKey = "UnbiasedTime.Shown";

// When the game began to go by the device's clock alone, and the slip that was found at last.
constexpr const char *DoubtKey = "UnbiasedTime.Doubt", *SlipKey = "UnbiasedTime.Slip";
// Between these two the game last stood still for some minutes, after it had run for one at least.
constexpr const char *LeftKey = "UnbiasedTime.Left", *CameBackKey = "UnbiasedTime.CameBack";
// Until when each day has brought its gifts, though it was still to come.
constexpr const char* GivenKey = "UnbiasedTime.Given";

constexpr TimeSpan Minute = TimeSpan::FromMinutes(1), Some = TimeSpan::FromMinutes(5), Day = TimeSpan::FromDays(1);

// A device that shows an earlier year has forgotten the time.
const DateTime Forgotten(2020, 1, 1);

std::string ThisBoot() { return std::to_string(Clock::Boot()); }

DateTime Moment(const char* key) {
    DateTime moment;
    FromText(Preferences::Text(key), moment);
    return moment;
}

// A time server has answered since the device was started.
bool IsCertain() { return Preferences::Text(CertainKey) == ThisBoot(); }

void NoteSeen(DateTime now) {
    Preferences::Set(SeenKey, ToText(now));
    Preferences::Set(ShownKey, ToText(Clock::Device()));
    if (IsCertain()) Preferences::Set(VouchedKey, ToText(now));
}

void Keep(DateTime now) {
    Preferences::Set(BootKey, ThisBoot());
    Preferences::Set(StartedKey, ToText(now.AddSeconds(-Clock::Uptime())));
    NoteSeen(now);
}

void NoteBack(DateTime seen, DateTime now) {
    bool hadOnlyLookedIn = seen - Moment(CameBackKey) < Minute;
    if (!hadOnlyLookedIn) Preferences::Set(LeftKey, ToText(seen));
    Preferences::Set(CameBackKey, ToText(now));
}

// Only its own clock knows how long the device was off, however wrong that may be.
DateTime AfterRestart() {
    DateTime seen = Moment(SeenKey);
    if (seen < Forgotten) return std::max(seen, Clock::Device());
    return seen + std::clamp(Clock::Device() - Moment(ShownKey), TimeSpan(), Day);
}
}  // namespace

DateTime UnbiasedTime::UtcNow() {
    const DateTime seen = Moment(SeenKey);
    bool isKnown = Preferences::Text(BootKey) == ThisBoot() && Moment(StartedKey) != DateTime();
    if (!isKnown) {
        bool wasCertain = Preferences::Text(CertainKey) == Preferences::Text(BootKey);
        DateTime start = AfterRestart();
        Keep(start);
        if (wasCertain) Preferences::Set(DoubtKey, ToText(start));  // else it has lasted since an earlier run
    }
    DateTime now = Moment(StartedKey).AddSeconds(Clock::Uptime());
    bool hasStoodStill = !isKnown || now - seen >= Some;
    if (seen != DateTime() && hasStoodStill) NoteBack(seen, now);
    if (now - seen >= Minute) NoteSeen(now);
    return now;
}

DateTime UnbiasedTime::LastUsed() {
    const DateTime now = UtcNow();
    return now - Moment(CameBackKey) < Some ? Moment(LeftKey) : now;
}

void UnbiasedTime::Remember() { NoteSeen(UtcNow()); }

// On a device that no server has ever told the time nothing is over.
bool UnbiasedTime::IsOver(DateTime end) {
    if (IsCertain()) return end <= UtcNow();
    return Preferences::Has(VouchedKey) && end <= Moment(VouchedKey);
}

bool UnbiasedTime::HasNewDay(DateTime lastGiven) { return UtcNow() - lastGiven >= Day; }

void UnbiasedTime::KeepPossible(NotedTime noted) {
    DateTime latest = UtcNow() + noted.Length;
    if (IsCertain() && noted.At > std::max(latest, Moment(GivenKey) + noted.Length)) noted.At = latest;
}

bool UnbiasedTime::IsInDoubt() { return !IsCertain(); }

void UnbiasedTime::Correct(DateTime now) {
    const DateTime told = UtcNow();  // this may begin the doubt
    const TimeSlip slip{.From = Moment(DoubtKey), .To = told, .Truth = now, .Certain = Moment(VouchedKey)};
    bool wasInDoubt = IsInDoubt();
    Preferences::Set(CertainKey, ThisBoot());
    Keep(now);
    if (Preferences::Has(CameBackKey)) Preferences::Set(CameBackKey, ToText(Moment(CameBackKey) + (now - told)));
    if (!wasInDoubt) return;
    // Where no server had ever told the time, the clock was wrong from the beginning, and has given nothing.
    if (slip.Certain != DateTime()) Preferences::Set(GivenKey, ToText(std::max(told, Moment(GivenKey))));
    Preferences::Set(SlipKey, WriteValue(slip).ToText());
    On::TimeCorrected.Post();
}

std::optional<TimeSlip> UnbiasedTime::TakeSlip() {
    TimeSlip slip;
    std::string fault;
    bool isThere = Preferences::Has(SlipKey) && ReadValue(FromJson(Preferences::Text(SlipKey), fault), slip);
    Preferences::Delete(SlipKey);
    return isThere ? std::optional(slip) : std::nullopt;
}

void TimeSlip::SetRight(NotedTime noted) const {
    DateTime began = noted.At - noted.Length;
    bool isInDoubt = Certain < began && From <= began && began <= To;
    if (isInDoubt && noted.What == NotedTime::Running)
        noted.At = std::max(began + (Truth - To), Certain) + noted.Length;
}
