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
// The device keeps them beside the record. Were they lost with it, all that was paid would seem to be missing.
const std::string ProgressKey = "Progress", PlayerKey = "Progress/Player", LeftByKey = "Progress/LeftBy",
                  GuestKey = "Progress/Guest", HadGemsKey = "Progress/HasBoughtGems";
const StoredList<std::string> paidKept("Progress/Paid");

std::string NewId() {
    constexpr size_t bytes = 12;
    return ToBase64(MakeSecretBytes(bytes));
}

TimeSpan Since(DateTime then) { return std::max(UtcNow() - then, TimeSpan()); }
}  // namespace

void GeneralSave::SetLastTimePlay() { LastTimePlay = UtcNow(); }
void GeneralSave::SetLastTimeBonus() { LastTimePlayBonus = UtcNow(); }
void GeneralSave::SetLastTimeOut() { LastTimeOut = UtcNow(); }
void GeneralSave::SetLastTimeOpenApp() { LastTimeOpenApp = UtcNow(); }
void GeneralSave::SetLastTimeOfflineReward() { LastTimeOfflineReward = UtcNow(); }
void GeneralSave::SetLastTimeWatchReward() { LastTimeWatchReward = UtcNow(); }

TimeSpan GeneralSave::TimePlayLevel() const { return Since(LastTimePlay); }
TimeSpan GeneralSave::TimePlayBonus() const { return Since(LastTimePlayBonus); }
TimeSpan GeneralSave::TimeSinceWatchRewardAds() const { return Since(LastTimeWatchReward); }

void GeneralSave::SetAds(bool enabled) {
    Ads = enabled;
    On::ChangeAds.Post(enabled);
}

void GeneralSave::StartNewProgress() {
    Progress = NewId();
    Player = Guest = NewId();
    LeftBy.clear();
    Paid.clear();
}

void GeneralSave::SetPlayer(const std::string& player, const std::string& guest) {
    if (Progress.empty()) StartNewProgress();  // the first versions' copies have none
    Player = player;
    LeftBy.clear();
    Guest = guest;
    SaveProgressId();
}

void GeneralSave::LeaveAccount() {
    if (Player == Guest) return;
    LeftBy = Player;
    Player = Guest = NewId();
    SaveProgressId();
}

bool GeneralSave::HasBelongedTo(const std::string& player) const {
    return !player.empty() && (player == Player || player == LeftBy);
}

bool GeneralSave::AddPaymentMark(const std::string& mark) {
    const bool isNew = AddIfMissing(Paid, mark);
    if (isNew) SaveProgressId();
    return isNew;
}

void GeneralSave::SaveProgressId() const {
    Preferences::Set(ProgressKey, Progress);
    Preferences::Set(PlayerKey, Player);
    Preferences::Set(LeftByKey, LeftBy);
    Preferences::Set(GuestKey, Guest);
    Preferences::Set(HadGemsKey, HasBoughtGems);
    paidKept.Write(Paid);
}

void GeneralSave::SetFirstDayOpenGame() { FirstDayOpenGame = UtcNow().ToUnixTime(); }

uint64_t GeneralSave::AdsReward() {
    NumAdsReward++;
    MissionManager::AddWatchedAd();
    Save::MarkChanged();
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
        Paid = paidKept.Read();
        HasBoughtGems |= Preferences::GetNumber(HadGemsKey) > 0;
    }
    if (Progress.empty()) StartNewProgress();
    SaveProgressId();
    for (StoredTime noted : GetStoredTimes())
        if (noted.Time == DateTime()) noted.Time = UtcNow();
}

void GeneralSave::RestartCalendarIfDue() {
    DateTime first = DateTime::FromUnixTime(FirstDayOpenGame);
    bool isAhead = first.Date() > UtcNow();
    if (isAhead || UtcNow() > DateTime(first.Year(), first.Month(), 28)) SetFirstDayOpenGame();
}
