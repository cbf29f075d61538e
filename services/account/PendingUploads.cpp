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

// What the upload loop can skip until the next upload request.
struct FinishedWork {
    std::map<std::string, double> NextCheckTimes;  // when to check each account's cloud save again, in real time
    // Revision ID of the cloud save that the player was last asked about, so that the game does not ask twice.
    // CloudSaveOffer stores the cloud save itself, but only until the menu has shown it.
    std::string LastAskedRevisionId;
};
FinishedWork finishedWork;

int GetUploadedCount() { return int(Preferences::GetNumber(UploadedCountKey)); }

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
    const bool hasAlreadyAsked = finishedWork.LastAskedRevisionId == cloudRevisionId;
    return canLoseProgress && !hasAlreadyAsked;
}

// Makes the upload loop wait for some minutes.
void PostponeNextCheck() { finishedWork.NextCheckTimes[Account::GetId()] = Time::RealTimeNow() + CheckInterval; }

// Asks the player to choose between the profile and the cloud save that blocks uploads. Returns false if the cloud save
// cannot be downloaded.
Task<bool> AskPlayerToChooseSave() {
    finishedWork.LastAskedRevisionId = CloudRevisions::GetCloudRevisionId();
    std::optional<CloudSave::DownloadedSave> cloudSave = co_await CloudSave::Download();
    if (cloudSave) On::UploadHeldUp.Post(*cloudSave);
    else finishedWork.LastAskedRevisionId.clear();
    co_return cloudSave.has_value();
}

// Asks the player about the cloud save that blocks uploads, unless this is unnecessary. If the cloud save cannot be
// downloaded, the upload loop soon tries again.
Task<> HandleConflict() {
    if (ShouldAskPlayerAbout(CloudRevisions::GetCloudRevisionId())) {
        const bool hasAskedPlayer = co_await AskPlayerToChooseSave();
        if (!hasAskedPlayer) co_return;
    }
    PostponeNextCheck();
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
    co_await SyncWithCloud();
}

Task<> PendingUploads::SyncWithCloud() {
    if (!Account::IsSignedIn()) co_return;
    const bool hasResponse = co_await UploadOrCheckCloudSave();
    if (!hasResponse) co_return;
    if (CloudSave::NeedsConsentToUpload()) co_await HandleConflict();
    else if (!IsUploadPending()) PostponeNextCheck();
}

Task<> PendingUploads::RunUploadLoop() {
    // While the game was in the background, the player may have used another device.
    static const Subscription resumeListeners[] = {On::Foreground.Listen([] { SyncWithCloud(); }),
                                                   On::GotFocus.Listen([] { SyncWithCloud(); })};
    while (true) {
        const bool isCheckDue = Time::RealTimeNow() >= finishedWork.NextCheckTimes[Account::GetId()];
        if (isCheckDue) co_await SyncWithCloud();
        co_await RealTimeDelay(RetryInterval);
    }
}

bool PendingUploads::IsUploadPending() { return Account::IsSignedIn() && GetUploadedCount() < GetUploadRequestCount(); }

int PendingUploads::GetUploadRequestCount() { return int(Preferences::GetNumber(RequestCountKey)); }

void PendingUploads::RequestUpload() {
    Preferences::Set(RequestCountKey, GetUploadRequestCount() + 1);
    finishedWork = {};
}

void PendingUploads::MarkRequestsAsUploaded(int requestCount) { Preferences::Set(UploadedCountKey, requestCount); }
