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
const std::string DueKey = "CloudSave/Due", HeldKey = "CloudSave/Held";
constexpr double SecondsAfterPurchase = 5, SecondsToNextTry = 30, SecondsToNextLook = 300;

// By account, in real time: there is nothing to do before, or the player has to choose first.
std::map<std::string, double> settledUntil;
std::string asked;  // the copy about which he was asked last: by itself the game does so once before the next start

int Held() { return int(Preferences::GetNumber(HeldKey)); }

const Subscription known = On::PurchaseNotInCloudSave.Listen(PendingUploads::MarkAsPending);

// It may lack the copies that this device knows to be there, and even the accounts.
const Subscription forgotten = On::ServerRestored.Listen([] {
    if (Held() > 0) PendingUploads::MarkAsPending();
});

// Tells of the copy that is in the way; but no guest who has nothing to lose. False: it cannot be had now.
Task<bool> AskPlayer() {
    bool mayAsk = !Account::GetLinkedId().empty() || DamagedRecords::HasPlayerRecords() || PendingUploads::IsPending();
    if (!mayAsk || asked == CloudSave::GetConflictingMark()) co_return true;
    asked = CloudSave::GetConflictingMark();
    std::optional<CloudSave::StoredSave> copy = co_await CloudSave::Download();
    if (copy) On::UploadHeldUp.Post(*copy);
    else asked.clear();
    co_return copy.has_value();
}
}  // namespace

Task<> PendingUploads::UploadAfterPurchase() {
    MarkAsPending();
    co_await RealDelay(SecondsAfterPurchase);
    co_await UploadIfPending();
}

Task<> PendingUploads::UploadIfPending() {
    if (!Account::IsSignedIn()) co_return;
    const bool isAnswered = IsPending() ? co_await CloudSave::Upload() != CloudSave::UploadResult::Failed
                                        : co_await CloudSave::FetchStoredVersion();
    if (!isAnswered) co_return;
    const bool isSettled = CloudSave::GetConflictingMark().empty() ? !IsPending() : co_await AskPlayer();
    if (isSettled) settledUntil[Account::GetId()] = Time::RealNow() + SecondsToNextLook;
}

Task<> PendingUploads::RunUploadLoop() {
    // He may play on another device while this one stays open.
    static const Subscription back[] = {On::Foreground.Listen([] { UploadIfPending(); }),
                                        On::GotFocus.Listen([] { UploadIfPending(); })};
    for (;; co_await RealDelay(SecondsToNextTry))
        if (Time::RealNow() >= settledUntil[Account::GetId()]) co_await UploadIfPending();
}

bool PendingUploads::IsPending() { return Account::IsSignedIn() && Held() < GetCount(); }

int PendingUploads::GetCount() { return int(Preferences::GetNumber(DueKey)); }

void PendingUploads::MarkAsPending() {
    Preferences::Set(DueKey, GetCount() + 1);
    settledUntil.clear();
    asked.clear();
}

void PendingUploads::MarkAsUploaded(int count) { Preferences::Set(HeldKey, count); }
