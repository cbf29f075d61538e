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
// Keys of the total number of upload requests, and of the number of requests that the cloud save already contains.
const std::string RequestCountKey = "CloudSave/Due", UploadedCountKey = "CloudSave/Held";
constexpr double DelayAfterPurchase = 5, RetryInterval = 30, CheckInterval = 300;  // seconds

// The time of the next check for each account, measured in real time instead of game time.
std::map<std::string, double> nextCheckTimes;
// Mark of the cloud save that the player was last asked about, so that the game does not repeat the question at each
// check.
std::string lastAskedRevisionId;

int GetUploadedCount() { return int(Preferences::GetNumber(UploadedCountKey)); }

const Subscription purchaseListener = On::PurchaseNotInCloudSave.Listen(PendingUploads::RequestUpload);

// A server that was restored from a backup may lack cloud saves that this device has uploaded.
const Subscription serverRestoredListener = On::ServerRestored.Listen([] {
    if (GetUploadedCount() > 0) PendingUploads::RequestUpload();
});

// If a cloud save blocks uploads, asks the player to choose between it and the profile. Does not ask guests who have
// nothing to lose. Returns false if the cloud save cannot be downloaded.
Task<bool> AskAboutConflict() {
    const bool canLoseProgress = !Account::GetLinkedAccountId().empty() || DamagedRecords::HasLostPlayerRecords() ||
                                 PendingUploads::IsUploadPending();
    const std::string conflictingRevisionId = CloudSave::GetConflictingRevisionId();
    const bool hasAlreadyAsked = lastAskedRevisionId == conflictingRevisionId;
    if (!canLoseProgress || hasAlreadyAsked) co_return true;

    lastAskedRevisionId = conflictingRevisionId;
    std::optional<CloudSave::DownloadedSave> cloudSave = co_await CloudSave::Download();
    if (!cloudSave) {
        lastAskedRevisionId.clear();
        co_return false;
    }
    On::UploadHeldUp.Post(*cloudSave);
    co_return true;
}

// Uploads the profile if an upload is pending. Otherwise only checks whether another device has changed the cloud save.
// Returns false if the server does not respond.
Task<bool> UploadOrCheckCloudSave() {
    if (!PendingUploads::IsUploadPending()) co_return co_await CloudSave::FetchCloudRevision();
    co_return co_await CloudSave::Upload() != CloudSave::UploadResult::Failed;
}
}  // namespace

Task<> PendingUploads::UploadAfterPurchase() {
    RequestUpload();
    co_await RealTimeDelay(DelayAfterPurchase);
    co_await UploadIfPending();
}

Task<> PendingUploads::UploadIfPending() {
    if (!Account::IsSignedIn()) co_return;
    const bool hasResponse = co_await UploadOrCheckCloudSave();
    if (!hasResponse) co_return;

    const bool hasConflict = !CloudSave::GetConflictingRevisionId().empty();
    bool isFinished = !IsUploadPending();
    if (hasConflict) isFinished = co_await AskAboutConflict();
    if (isFinished) nextCheckTimes[Account::GetId()] = Time::NowIncludingPauses() + CheckInterval;
}

Task<> PendingUploads::RunUploadLoop() {
    // While the game was in the background, the player may have used another device.
    static const Subscription resumeListeners[] = {On::Foreground.Listen([] { UploadIfPending(); }),
                                                   On::GotFocus.Listen([] { UploadIfPending(); })};
    while (true) {
        const bool isCheckDue = Time::NowIncludingPauses() >= nextCheckTimes[Account::GetId()];
        if (isCheckDue) co_await UploadIfPending();
        co_await RealTimeDelay(RetryInterval);
    }
}

bool PendingUploads::IsUploadPending() { return Account::IsSignedIn() && GetUploadedCount() < GetUploadRequestCount(); }

int PendingUploads::GetUploadRequestCount() { return int(Preferences::GetNumber(RequestCountKey)); }

void PendingUploads::RequestUpload() {
    Preferences::Set(RequestCountKey, GetUploadRequestCount() + 1);
    nextCheckTimes.clear();
    lastAskedRevisionId.clear();
}

void PendingUploads::MarkRequestsAsUploaded(int requestCount) { Preferences::Set(UploadedCountKey, requestCount); }
