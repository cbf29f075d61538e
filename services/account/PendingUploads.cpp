// Uploads the progress after important changes, such as purchases, and tries again until the server has it. Two numbers
// on the device decide whether an upload is pending: how many uploads were requested, and how many of these requests
// the cloud save already contains. Without a pending upload, the loop only checks every few minutes whether another
// device has changed the cloud save.
#include "services/account/PendingUploads.h"

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "save/store/Purchases.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/ServerRestore.h"
#include "services/account/UploadConflict.h"

namespace {
// Keys of the total number of upload requests, and of the number of requests that the cloud save already contains.
const std::string RequestCountKey = "CloudSave/Due", UploadedCountKey = "CloudSave/Held";
constexpr double DelayAfterPurchase = 5, RetryInterval = 30, CheckInterval = 300;  // seconds

// When the upload loop has to check each account's cloud save again, in real time.
std::map<std::string, double> nextCheckTimes;

int GetUploadedCount() { return int(Preferences::GetNumber(UploadedCountKey)); }

void PostponeNextCheck() { nextCheckTimes[Account::GetId()] = Time::RealTimeNow() + CheckInterval; }

const Subscription purchaseListener = On::PurchaseNotInCloudSave.Listen(PendingUploads::RequestUpload);

// A server that was restored from a backup may lack cloud saves that this device has uploaded.
const Subscription serverRestoredListener = On::ServerRestored.Listen([] {
    if (GetUploadedCount() > 0) PendingUploads::RequestUpload();
});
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
    if (IsUploadPending()) {
        const CloudSave::UploadResult result = co_await CloudSave::Upload();
        hasServerResponded = result != CloudSave::UploadResult::Failed;
    } else {
        hasServerResponded = co_await CloudSave::FetchCloudRevision();
    }
    if (!hasServerResponded) co_return;  // the loop soon tries again
    if (CloudSave::NeedsConsentToUpload()) {
        const bool wasHandled = co_await UploadConflict::AskPlayerIfNecessary();
        if (wasHandled) PostponeNextCheck();
    } else if (!IsUploadPending()) {
        PostponeNextCheck();
    }
}

Task<> PendingUploads::RunUploadLoop() {
    // While the game was in the background, the player may have used another device. Listens only from now on, because
    // the services must have started.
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
    nextCheckTimes.clear();  // the upload belongs to the whole profile, so it is due for each account that signs in
    UploadConflict::AllowRepeatedQuestion();
}

void PendingUploads::MarkRequestsAsUploaded(int requestCount) { Preferences::Set(UploadedCountKey, requestCount); }
