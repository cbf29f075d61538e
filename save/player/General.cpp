// The times of the player's last actions, and the IDs that tell whom the saved game belongs to.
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
// Preference keys for a backup of some members of GeneralSave, such as the IDs. If this record is lost, Fix() restores
// these members from the backup.
const std::string SavedGameIdKey = "Progress";
const std::string OwnerIdKey = "Progress/Player";
const std::string SignedOutAccountIdKey = "Progress/LeftBy";
const std::string GuestIdKey = "Progress/Guest";
const std::string HasBoughtGemsKey = "Progress/HasBoughtGems";
const StoredList<std::string> storedPaymentHashes("Progress/Paid");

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

void GeneralSave::CreateSaveAndOwnerIds() {
    SavedGameId = CreateId();
    OwnerId = GuestId = CreateId();
    SignedOutAccountId.clear();
    PaymentHashes.clear();
}

void GeneralSave::SetOwner(const std::string& ownerId, const std::string& previousGuestId) {
    const bool isFromFirstVersions = SavedGameId.empty();  // they stored no IDs
    if (isFromFirstVersions) CreateSaveAndOwnerIds();
    OwnerId = ownerId;
    SignedOutAccountId.clear();
    GuestId = previousGuestId;
    BackUpIdsAndPayments();
}

void GeneralSave::DetachFromAccount() {
    const bool belongsToGuest = OwnerId == GuestId;
    if (belongsToGuest) return;
    SignedOutAccountId = OwnerId;
    OwnerId = GuestId = CreateId();
    BackUpIdsAndPayments();
}

bool GeneralSave::HasBelongedToPlayer(const std::string& playerId) const {
    return !playerId.empty() && (playerId == OwnerId || playerId == SignedOutAccountId);
}

bool GeneralSave::AddPaymentHash(const std::string& paymentHash) {
    const bool isNew = AddIfMissing(PaymentHashes, paymentHash);
    if (isNew) BackUpIdsAndPayments();
    return isNew;
}

void GeneralSave::BackUpIdsAndPayments() const {
    Preferences::Set(SavedGameIdKey, SavedGameId);
    Preferences::Set(OwnerIdKey, OwnerId);
    Preferences::Set(SignedOutAccountIdKey, SignedOutAccountId);
    Preferences::Set(GuestIdKey, GuestId);
    Preferences::Set(HasBoughtGemsKey, HasBoughtGems);
    storedPaymentHashes.Write(PaymentHashes);
}

void GeneralSave::SetFirstDayOpenGame() { FirstDayOpenGame = UtcNow().ToUnixTime(); }

uint64_t GeneralSave::AdsReward() {
    NumAdsReward++;
    MissionManager::ReportAdWatched();
    Save::MarkRecordsChanged();
    On::OnADSPremium.Post();
    return NumAdsReward;
}

std::vector<StoredTimeReference> GeneralSave::GetTimesToCorrect() {
    return {{LastTimePlay},          {LastTimePlayBonus},   {LastTimeOut},          {LastTimeOpenApp},
            {LastTimeOfflineReward}, {LastTimeWatchReward}, {LastTimeGetIdleReward}};
}

void GeneralSave::Fix() {
    if (SavedGameId.empty()) RestoreIdsAndPayments();
    if (SavedGameId.empty()) CreateSaveAndOwnerIds();
    BackUpIdsAndPayments();
    for (const StoredTimeReference& stored : GetTimesToCorrect()) {
        const bool isMissing = stored.Time == DateTime();
        if (isMissing) stored.Time = UtcNow();
    }
}

void GeneralSave::RestoreIdsAndPayments() {
    SavedGameId = Preferences::GetText(SavedGameIdKey);
    OwnerId = Preferences::GetText(OwnerIdKey);
    SignedOutAccountId = Preferences::GetText(SignedOutAccountIdKey);
    GuestId = Preferences::GetText(GuestIdKey);
    PaymentHashes = storedPaymentHashes.Read();
    if (Preferences::GetNumber(HasBoughtGemsKey) > 0) HasBoughtGems = true;
}

void GeneralSave::RestartEventCalendarIfExpired() {
    constexpr int lastCalendarDay = 28;
    const DateTime calendarStart = DateTime::FromUnixTime(FirstDayOpenGame);
    const DateTime calendarEnd(calendarStart.Year(), calendarStart.Month(), lastCalendarDay);
    const bool isStartInFuture = calendarStart.Date() > UtcNow();
    const bool isExpired = UtcNow() > calendarEnd;
    if (isStartInFuture || isExpired) SetFirstDayOpenGame();
}
