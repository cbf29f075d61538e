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

const Subscription purchaseListener = On::PurchaseNotInCloudSave.Listen(PendingUploads::RequestUpload);

// A server that was restored from a backup may lack cloud saves that this device has uploaded.
const Subscription serverRestoredListener = On::ServerRestored.Listen([] {
    if (GetUploadedCount() > 0) PendingUploads::RequestUpload();
});

// If a cloud save blocks uploads, asks the player to choose between it and the profile. Does not ask guests who have
// nothing to lose. Returns false if the cloud save cannot be downloaded.
Task<bool> AskAboutConflict() {
    bool shouldAsk = !Account::GetLinkedAccountId().empty() || DamagedRecords::HasLostPlayerRecords() ||
                     PendingUploads::IsUploadPending();
    if (!shouldAsk || lastAskedMark == CloudSave::GetConflictingRevisionId()) co_return true;
    lastAskedMark = CloudSave::GetConflictingRevisionId();
    std::optional<CloudSave::DownloadedSave> cloudSave = co_await CloudSave::Download();
    if (cloudSave) On::UploadHeldUp.Post(*cloudSave);
    else lastAskedMark.clear();
    co_return cloudSave.has_value();
}
}  // namespace

Task<> PendingUploads::UploadAfterPurchase() {
    RequestUpload();
    co_await RealTimeDelay(DelayAfterPurchase);
    co_await UploadIfPending();
}

Task<> PendingUploads::UploadIfPending() {
    if (!Account::IsSignedIn()) co_return;
    bool hasResponse;
    if (IsUploadPending()) hasResponse = co_await CloudSave::Upload() != CloudSave::UploadResult::Failed;
    else hasResponse = co_await CloudSave::FetchCloudRevision();
    if (!hasResponse) co_return;

    bool hasConflict = !CloudSave::GetConflictingRevisionId().empty();
    bool isSettled = hasConflict ? co_await AskAboutConflict() : !IsUploadPending();
    if (isSettled) nextCheckTimes[Account::GetId()] = Time::NowIncludingPauses() + CheckInterval;
}

Task<> PendingUploads::RunUploadLoop() {
    // While the game was in the background, the player may have used another device.
    static const Subscription resumeListeners[] = {On::Foreground.Listen([] { UploadIfPending(); }),
                                                   On::GotFocus.Listen([] { UploadIfPending(); })};
    for (;;) {
        if (Time::NowIncludingPauses() >= nextCheckTimes[Account::GetId()]) co_await UploadIfPending();
        co_await RealTimeDelay(RetryInterval);
    }
}

bool PendingUploads::IsUploadPending() { return Account::IsSignedIn() && GetUploadedCount() < GetUploadRequestCount(); }

int PendingUploads::GetUploadRequestCount() { return int(Preferences::GetNumber(PendingCountKey)); }

void PendingUploads::RequestUpload() {
    Preferences::Set(PendingCountKey, GetUploadRequestCount() + 1);
    nextCheckTimes.clear();
    lastAskedMark.clear();
}

void PendingUploads::MarkRequestsAsUploaded(int requestCount) { Preferences::Set(UploadedCountKey, requestCount); }
