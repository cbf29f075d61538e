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
const std::string ProgressKey = "Progress", PlayerKey = "Progress/Player", HadGemsKey = "Progress/HasBoughtGems";
const StoredList<std::string> paidKept("Progress/Paid");

constexpr char GuestMark = '@';  // is in no id
// Of whoever has left it, too; a guest is his own.
std::string AccountOf(const std::string& player) { return player.substr(0, player.find(GuestMark)); }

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
    Player = NewId();
    Paid.clear();
}

void GeneralSave::SetPlayer(const std::string& player) {
    Player = player;
    KeepProgress();
}

void GeneralSave::LeaveAccount(const std::string& account) {
    if (Player == account) SetPlayer(PlayerAfter(account));
}

std::string GeneralSave::PlayerAfter(const std::string& account) { return account + GuestMark; }

bool GeneralSave::HasLeftAccount() const { return AccountOf(Player) != Player; }

bool GeneralSave::IsOfSameAccount(const std::string& player) const { return AccountOf(player) == AccountOf(Player); }

bool GeneralSave::IsOrPlaysOnAfter(const std::string& player, const std::string& other) {
    return player == other || AccountOf(player) == other;
}

bool GeneralSave::NotePaid(const std::string& mark) {
    const bool isNew = AddOnce(Paid, mark);
    if (isNew) KeepProgress();
    return isNew;
}

void GeneralSave::KeepProgress() const {
    Preferences::Set(ProgressKey, Progress);
    Preferences::Set(PlayerKey, Player);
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
        Paid = paidKept.Read();
        HasBoughtGems |= Preferences::Number(HadGemsKey) > 0;
    }
    if (Progress.empty()) BeginProgress();
    KeepProgress();
    for (NotedTime noted : Times())
        if (noted.At == DateTime()) noted.At = UtcNow();
    // The calendar starts again after the 28th of the month in which it began, and if a wrong clock put that ahead.
    DateTime first = DateTime::FromUnixTime(FirstDayOpenGame);
    bool isAhead = first.Date() > UtcNow();
    if (isAhead || UtcNow() > DateTime(first.Year(), first.Month(), 28)) SetFirstDayOpenGame();
}
