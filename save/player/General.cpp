#include "save/player/General.h"

#include "engine/base/Base64.h"
#include "engine/base/Chance.h"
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
    return ToBase64(SecretBytes(bytes));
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

void GeneralSave::SetAds(bool on) {
    Ads = on;
    On::ChangeAds.Post(on);
}

void GeneralSave::BeginProgress() {
    Progress = NewId();
    Player = Guest = NewId();
    LeftBy.clear();
    Paid.clear();
}

void GeneralSave::SetPlayer(const std::string& player, const std::string& guest) {
    if (Progress.empty()) BeginProgress();  // the first versions' copies have none
    Player = player;
    LeftBy.clear();
    Guest = guest;
    KeepProgress();
}

void GeneralSave::LeaveAccount() {
    if (Player == Guest) return;
    LeftBy = Player;
    Player = Guest = NewId();
    KeepProgress();
}

bool GeneralSave::IsOrWasOf(const std::string& player) const {
    return !player.empty() && (player == Player || player == LeftBy);
}

bool GeneralSave::NotePaid(const std::string& mark) {
    const bool isNew = AddOnce(Paid, mark);
    if (isNew) KeepProgress();
    return isNew;
}

void GeneralSave::KeepProgress() const {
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
    Save::Changed();
    On::OnADSPremium.Post();
    return NumAdsReward;
}

std::vector<NotedTime> GeneralSave::Times() {
    return {{LastTimePlay},          {LastTimePlayBonus},   {LastTimeOut},          {LastTimeOpenApp},
            {LastTimeOfflineReward}, {LastTimeWatchReward}, {LastTimeGetIdleReward}};
}

void GeneralSave::Fix() {
    if (Progress.empty()) {
        Progress = Preferences::Text(ProgressKey);
        Player = Preferences::Text(PlayerKey);
        LeftBy = Preferences::Text(LeftByKey);
        Guest = Preferences::Text(GuestKey);
        Paid = paidKept.Read();
        HasBoughtGems |= Preferences::Number(HadGemsKey) > 0;
    }
    if (Progress.empty()) BeginProgress();
    KeepProgress();
    for (NotedTime noted : Times())
        if (noted.At == DateTime()) noted.At = UtcNow();
}

void GeneralSave::FollowCalendar() {
    DateTime first = DateTime::FromUnixTime(FirstDayOpenGame);
    bool isAhead = first.Date() > UtcNow();
    if (isAhead || UtcNow() > DateTime(first.Year(), first.Month(), 28)) SetFirstDayOpenGame();
}
