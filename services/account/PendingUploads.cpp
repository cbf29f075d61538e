// Uploads the progress after important changes, such as purchases, and tries again until the server has it. Two numbers
// on the device decide whether an upload is pending: how many uploads were requested, and how many of these requests
// the cloud save already contains.
//
// RunUploadLoop() runs as long as the game. Without a pending upload, it only checks every few minutes whether another
// device has changed the cloud save.
#include "services/account/PendingUploads.h"

#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "save/store/Purchases.h"
#include "services/RunInBackground.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/ServerRestore.h"
#include "services/account/UploadConflict.h"

namespace {
// Keys of preferences. Existing profiles contain them, so they must not change.
const std::string RequestCountKey = "CloudSave/Due";    // total number of upload requests
const std::string UploadedCountKey = "CloudSave/Held";  // number of requests that the cloud save already contains
constexpr double DelayAfterPurchase = 5, RetryInterval = 30, CheckInterval = 300;  // seconds

// When the upload loop has to check each account's cloud save again, in real time.
std::map<std::string, double> nextCheckTimes;

int GetUploadedCount() { return int(Preferences::GetNumber(UploadedCountKey)); }

// Uploads the progress if an upload is pending. Otherwise only asks the server which cloud save it has. Returns false
// if the server does not respond.
Task<bool> UploadOrFetchRevision() {
    if (!PendingUploads::IsUploadPending()) co_return co_await CloudSave::FetchCloudRevision();
    const CloudSave::UploadResult result = co_await CloudSave::Upload();
    co_return result != CloudSave::UploadResult::Failed;
}

enum class NextAttempt { Soon, AtNextRegularCheck };

// Uploads the progress if an upload is pending. Returns when the upload loop has to look at the cloud save again.
Task<NextAttempt> TryToSync() {
    if (!Account::IsSignedIn()) co_return NextAttempt::Soon;
    const bool hasServerResponded = co_await UploadOrFetchRevision();
    if (!hasServerResponded) co_return NextAttempt::Soon;
    if (CloudSave::NeedsConsentToUpload()) {
        const bool couldPlayerDecide = co_await UploadConflict::AskPlayerIfNecessary();
        co_return couldPlayerDecide ? NextAttempt::AtNextRegularCheck : NextAttempt::Soon;
    }
    co_return PendingUploads::IsUploadPending() ? NextAttempt::Soon : NextAttempt::AtNextRegularCheck;
}

// From now on, synchronizes whenever the player returns to the game, because the player may have used another device in
// the meantime.
void ListenForReturningPlayer() {
    auto sync = [] { RunInBackground(PendingUploads::SyncWithCloud()); };
    static const Subscription listeners[] = {On::Foreground.Listen(sync), On::GotFocus.Listen(sync)};
}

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

// Can run several times at once. Each upload names the cloud save that it replaces, so the server accepts only the
// first one. The others count as failed.
Task<> PendingUploads::SyncWithCloud() {
    const NextAttempt nextAttempt = co_await TryToSync();
    if (nextAttempt == NextAttempt::AtNextRegularCheck)
        nextCheckTimes[Account::GetId()] = Time::RealTimeNow() + CheckInterval;
}

Task<> PendingUploads::RunUploadLoop() {
    ListenForReturningPlayer();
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
