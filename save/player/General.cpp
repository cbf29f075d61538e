// The times of the player's last actions, the start of the player's event calendar, and the number of watched ads.
// SavedGameOwner.cpp decides whom the saved game belongs to.
#include "save/player/General.h"

#include "framework/UnbiasedTime.h"
#include "save/MissionManager.h"

using UnbiasedTime::UtcNow;

GeneralSave Save::General;

namespace {
// If the clock was set back after the time was stored, the difference is negative and becomes 0.
TimeSpan GetTimeSince(DateTime time) { return std::max(UtcNow() - time, TimeSpan()); }
}  // namespace

// TimePlayLevel() measures from this moment.
void GeneralSave::SetLastTimePlay() { LastTimePlay = UtcNow(); }
void GeneralSave::SetLastTimeBonus() { LastTimePlayBonus = UtcNow(); }
void GeneralSave::SetLastTimeOut() { LastTimeOut = UtcNow(); }
void GeneralSave::SetLastTimeOpenApp() { LastTimeOpenApp = UtcNow(); }
void GeneralSave::SetLastTimeOfflineReward() { LastTimeOfflineReward = UtcNow(); }
void GeneralSave::SetLastTimeWatchReward() { LastTimeWatchReward = UtcNow(); }

TimeSpan GeneralSave::TimePlayLevel() const { return GetTimeSince(LastTimePlay); }
TimeSpan GeneralSave::TimePlayBonus() const { return GetTimeSince(LastTimePlayBonus); }
TimeSpan GeneralSave::TimeSinceWatchRewardAds() const { return GetTimeSince(LastTimeWatchReward); }

void GeneralSave::SetAds(bool showAds) {
    Ads = showAds;
    // Posted after the assignment, so that listeners that read Ads already see the new value.
    On::ChangeAds.Post(showAds);
}

uint64_t GeneralSave::CountRewardedAd() {
    NumAdsReward++;
    MissionManager::ReportAdWatched();
    Save::MarkRecordsChanged();
    On::OnADSPremium.Post();
    return NumAdsReward;
}

// Stored as a number and not as a DateTime, so GetTimesToCorrect() leaves it out.
// RestartEventCalendarIfExpired() handles a start in the future instead.
void GeneralSave::SetFirstDayOpenGame() { FirstDayOpenGame = UtcNow().ToUnixTime(); }

// A start of 0 means January 1970, which has long expired, so the first call also sets up a new
// calendar.
void GeneralSave::RestartEventCalendarIfExpired() {
    constexpr int lastCalendarDay = 28;
    const DateTime calendarStart = DateTime::FromUnixTime(FirstDayOpenGame);
    // This is the start of the 28th. A calendar begun on March 10 expires as soon as March 28
    // begins.
    const DateTime calendarEnd(calendarStart.Year(), calendarStart.Month(), lastCalendarDay);
    // Date() drops the time of day, so a start later today does not count as being in the future.
    const bool isStartInFuture = calendarStart.Date() > UtcNow();
    const bool isExpired = UtcNow() > calendarEnd;
    if (isStartInFuture || isExpired) SetFirstDayOpenGame();
}

// The entries refer to the fields themselves, so writing to Time changes the saved game. A new
// time field must be listed here, or BringUpToDate() will not fill it.
std::vector<StoredTimeReference> GeneralSave::GetTimesToCorrect() {
    return {{LastTimePlay},          {LastTimePlayBonus},   {LastTimeOut},          {LastTimeOpenApp},
            {LastTimeOfflineReward}, {LastTimeWatchReward}, {LastTimeGetIdleReward}};
}

void GeneralSave::BringUpToDate() {
    RepairIdsAndPayments();
    for (const StoredTimeReference& stored : GetTimesToCorrect()) {
        const bool isMissing = stored.Time == DateTime();
        // Without this, a time that was never set would make functions such as TimePlayLevel()
        // return a huge span.
        if (isMissing) stored.Time = UtcNow();
    }
}
