#include "services/account/PendingUploads.h"

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "save/storage/DamagedRecords.h"
#include "save/store/Purchases.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/ServerMark.h"

namespace {
const std::string PendingCountKey = "CloudSave/Due", UploadedCountKey = "CloudSave/Held";
constexpr double DelayAfterPurchase = 5, RetryInterval = 30, CheckInterval = 300;

// The time of the next check for each account, measured in real time instead of game time.
std::map<std::string, double> nextCheckTimes;
// Mark of the cloud save that the player was last asked about, so that the game does not repeat the question at each
// check.
std::string lastAskedMark;

int GetUploadedCount() { return int(Preferences::GetNumber(UploadedCountKey)); }

const Subscription purchaseListener = On::PurchaseNotInCloudSave.Listen(PendingUploads::MarkAsPending);

// A server that was restored from a backup may lack cloud saves that this device has uploaded.
const Subscription serverRestoredListener = On::ServerRestored.Listen([] {
    if (GetUploadedCount() > 0) PendingUploads::MarkAsPending();
});

// If a cloud save blocks uploads, asks the player to choose between it and the profile. Does not ask guests who have
// nothing to lose. Returns false if the cloud save cannot be downloaded.
Task<bool> AskAboutConflict() {
    bool shouldAsk =
        !Account::GetLinkedId().empty() || DamagedRecords::HasPlayerRecords() || PendingUploads::IsPending();
    if (!shouldAsk || lastAskedMark == CloudSave::GetConflictingMark()) co_return true;
    lastAskedMark = CloudSave::GetConflictingMark();
    std::optional<CloudSave::StoredSave> cloudSave = co_await CloudSave::Download();
    if (cloudSave) On::UploadHeldUp.Post(*cloudSave);
    else lastAskedMark.clear();
    co_return cloudSave.has_value();
}
}  // namespace

Task<> PendingUploads::UploadAfterPurchase() {
    MarkAsPending();
    co_await RealDelay(DelayAfterPurchase);
    co_await UploadIfPending();
}

Task<> PendingUploads::UploadIfPending() {
    if (!Account::IsSignedIn()) co_return;
    bool hasResponse;
    if (IsPending()) hasResponse = co_await CloudSave::Upload() != CloudSave::UploadResult::Failed;
    else hasResponse = co_await CloudSave::FetchStoredVersion();
    if (!hasResponse) co_return;

    bool hasConflict = !CloudSave::GetConflictingMark().empty();
    bool isSettled = hasConflict ? co_await AskAboutConflict() : !IsPending();
    if (isSettled) nextCheckTimes[Account::GetId()] = Time::RealNow() + CheckInterval;
}

Task<> PendingUploads::RunUploadLoop() {
    // While the game was in the background, the player may have used another device.
    static const Subscription resumeListeners[] = {On::Foreground.Listen([] { UploadIfPending(); }),
                                                   On::GotFocus.Listen([] { UploadIfPending(); })};
    for (;;) {
        if (Time::RealNow() >= nextCheckTimes[Account::GetId()]) co_await UploadIfPending();
        co_await RealDelay(RetryInterval);
    }
}

bool PendingUploads::IsPending() { return Account::IsSignedIn() && GetUploadedCount() < GetCount(); }

int PendingUploads::GetCount() { return int(Preferences::GetNumber(PendingCountKey)); }

void PendingUploads::MarkAsPending() {
    Preferences::Set(PendingCountKey, GetCount() + 1);
    nextCheckTimes.clear();
    lastAskedMark.clear();
}

void PendingUploads::MarkAsUploaded(int count) { Preferences::Set(UploadedCountKey, count); }
