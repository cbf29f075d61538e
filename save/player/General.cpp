#include "save/player/General.h"

#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "framework/storage/StoredList.h"
#include "save/MissionManager.h"
#include "save/Search.h"

using UnbiasedTime::UtcNow;

GeneralSave Save::General;

namespace {
// Preference keys for a backup of these members. They are restored from the backup if the record is lost.
const std::string ProgressKey = "Progress", PlayerKey = "Progress/Player", LeftByKey = "Progress/LeftBy",
                  GuestKey = "Progress/Guest", HasBoughtGemsKey = "Progress/HasBoughtGems";
const StoredList<std::string> storedPaymentMarks("Progress/Paid");

std::string CreateId() {
    constexpr size_t IdBytes = 12;
    return ToBase64(GenerateSecureRandomBytes(IdBytes));
}

TimeSpan GetTimeSince(DateTime time) { return std::max(UtcNow() - time, TimeSpan()); }
}  // namespace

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
    On::ChangeAds.Post(showAds);
}

void GeneralSave::CreateSavedGameIds() {
    Progress = CreateId();
    Player = Guest = CreateId();
    LeftBy.clear();
    Paid.clear();
}

void GeneralSave::SetPlayer(const std::string& playerId, const std::string& guestId) {
    if (Progress.empty()) CreateSavedGameIds();  // saved games of the first versions have no ID
    Player = playerId;
    LeftBy.clear();
    Guest = guestId;
    SaveProgressId();
}

void GeneralSave::DetachFromAccount() {
    if (Player == Guest) return;
    LeftBy = Player;
    Player = Guest = CreateId();
    SaveProgressId();
}

bool GeneralSave::HasBelongedToPlayer(const std::string& playerId) const {
    return !playerId.empty() && (playerId == Player || playerId == LeftBy);
}

bool GeneralSave::AddPaymentHash(const std::string& paymentHash) {
    const bool isNew = AddIfMissing(Paid, paymentHash);
    if (isNew) SaveProgressId();
    return isNew;
}

void GeneralSave::SaveProgressId() const {
    Preferences::Set(ProgressKey, Progress);
    Preferences::Set(PlayerKey, Player);
    Preferences::Set(LeftByKey, LeftBy);
    Preferences::Set(GuestKey, Guest);
    Preferences::Set(HasBoughtGemsKey, HasBoughtGems);
    storedPaymentMarks.Write(Paid);
}

void GeneralSave::SetFirstDayOpenGame() { FirstDayOpenGame = UtcNow().ToUnixTime(); }

uint64_t GeneralSave::AdsReward() {
    NumAdsReward++;
    MissionManager::ReportAdWatched();
    Save::MarkRecordsChanged();
    On::OnADSPremium.Post();
    return NumAdsReward;
}

std::vector<StoredTime> GeneralSave::GetStoredTimes() {
    return {{LastTimePlay},          {LastTimePlayBonus},   {LastTimeOut},          {LastTimeOpenApp},
            {LastTimeOfflineReward}, {LastTimeWatchReward}, {LastTimeGetIdleReward}};
}

void GeneralSave::Fix() {
    if (Progress.empty()) {
        Progress = Preferences::GetText(ProgressKey);
        Player = Preferences::GetText(PlayerKey);
        LeftBy = Preferences::GetText(LeftByKey);
        Guest = Preferences::GetText(GuestKey);
        Paid = storedPaymentMarks.Read();
        HasBoughtGems |= Preferences::GetNumber(HasBoughtGemsKey) > 0;
    }
    if (Progress.empty()) CreateSavedGameIds();
    SaveProgressId();
    for (const StoredTime& stored : GetStoredTimes()) {
        DateTime& time = stored.Time;
        if (time == DateTime()) time = UtcNow();
    }
}

void GeneralSave::RestartEventCalendarIfExpired() {
    DateTime first = DateTime::FromUnixTime(FirstDayOpenGame);
    bool isInFuture = first.Date() > UtcNow();
    if (isInFuture || UtcNow() > DateTime(first.Year(), first.Month(), 28)) SetFirstDayOpenGame();
}
