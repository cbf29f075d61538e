// Uploads the progress after important changes, such as purchases, and tries again until the server has it. An upload
// is pending as long as there were more upload requests than the cloud save contains. Without a pending upload, the
// loop only checks every few minutes whether another device has changed the cloud save.
#include "services/account/PendingUploads.h"

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "save/storage/DamagedRecords.h"
#include "save/store/Purchases.h"
#include "services/account/Account.h"
#include "services/account/CloudRevisions.h"
#include "services/account/CloudSave.h"
#include "services/account/ServerRestore.h"

namespace {
// Keys of the total number of upload requests, and of the number of requests that the cloud save already contains.
const std::string RequestCountKey = "CloudSave/Due", UploadedCountKey = "CloudSave/Held";
constexpr double DelayAfterPurchase = 5, RetryInterval = 30, CheckInterval = 300;  // seconds

// When the upload loop has to check each account's cloud save again, in real time.
std::map<std::string, double> nextCheckTimes;
// Revision ID of the cloud save that the player was last asked about, so that the game does not ask twice.
std::string lastAskedRevisionId;

int GetUploadedCount() { return int(Preferences::GetNumber(UploadedCountKey)); }

void PostponeNextCheck() { nextCheckTimes[Account::GetId()] = Time::RealTimeNow() + CheckInterval; }

const Subscription purchaseListener = On::PurchaseNotInCloudSave.Listen(PendingUploads::RequestUpload);

// A server that was restored from a backup may lack cloud saves that this device has uploaded.
const Subscription serverRestoredListener = On::ServerRestored.Listen([] {
    if (GetUploadedCount() > 0) PendingUploads::RequestUpload();
});

// Whether to ask the player about a cloud save that blocks uploads. Guests who have nothing to lose are not asked.
bool ShouldAskPlayerAbout(const std::string& cloudRevisionId) {
    const bool hasLinkedAccount = !Account::GetLinkedAccountId().empty();
    const bool canLoseProgress =
        hasLinkedAccount || DamagedRecords::HasLostSavedData() || PendingUploads::IsUploadPending();
    return canLoseProgress && cloudRevisionId != lastAskedRevisionId;
}

// Asks the player to choose between the profile and the cloud save that blocks uploads, if this is necessary.
Task<> HandleConflict() {
    const std::string revisionId = CloudRevisions::GetCloudRevisionId();
    if (ShouldAskPlayerAbout(revisionId)) {
        lastAskedRevisionId = revisionId;  // before the download, so that no other call asks at the same time
        const std::optional<CloudSave::DownloadedSave> cloudSave = co_await CloudSave::Download();
        if (!cloudSave) {
            lastAskedRevisionId.clear();
            co_return;  // the upload loop soon tries again
        }
        On::UploadHeldUp.Post(*cloudSave);
    }
    PostponeNextCheck();
}
}  // namespace

Task<> PendingUploads::UploadAfterPurchase() {
    RequestUpload();
    co_await RealTimeDelay(DelayAfterPurchase);
    co_await SyncWithCloud();
}

// Can run several times at once. The server accepts an upload only if it replaces the latest cloud save. So it rejects
// all but one, and the loop tries again.
Task<> PendingUploads::SyncWithCloud() {
    if (!Account::IsSignedIn()) co_return;
    bool hasServerResponded = false;
    if (IsUploadPending()) hasServerResponded = co_await CloudSave::Upload() != CloudSave::UploadResult::Failed;
    else hasServerResponded = co_await CloudSave::FetchCloudRevision();
    if (!hasServerResponded) co_return;
    if (CloudSave::NeedsConsentToUpload()) co_await HandleConflict();
    else if (!IsUploadPending()) PostponeNextCheck();
}

Task<> PendingUploads::RunUploadLoop() {
    // While the game was in the background, the player may have used another device.
    static const Subscription resumeListeners[] = {On::Foreground.Listen([] { SyncWithCloud(); }),
                                                   On::GotFocus.Listen([] { SyncWithCloud(); })};
    while (true) {
        const bool isCheckDue = Time::RealTimeNow() >= nextCheckTimes[Account::GetId()];
        if (isCheckDue) co_await SyncWithCloud();
        co_await RealTimeDelay(RetryInterval);
    }
}

bool PendingUploads::IsUploadPending() { return Account::IsSignedIn() && GetUploadedCount() < GetUploadRequestCount(); }

int PendingUploads::GetUploadRequestCount() { return int(Preferences::GetNumber(RequestCountKey)); }

void PendingUploads::RequestUpload() {
    Preferences::Set(RequestCountKey, GetUploadRequestCount() + 1);
    nextCheckTimes.clear();
    lastAskedRevisionId.clear();  // if the cloud save blocks the upload, ask the player again
}

void PendingUploads::MarkRequestsAsUploaded(int requestCount) { Preferences::Set(UploadedCountKey, requestCount); }
