#include "services/account/DueUploads.h"

#include "engine/App.h"
#include "engine/device/Preferences.h"
#include "save/storage/DamagedRecords.h"
#include "save/store/Purchases.h"
#include "services/account/Account.h"
#include "services/account/CloudMarks.h"
#include "services/account/CloudSave.h"
#include "services/account/ServerMark.h"

namespace {
const std::string CountKey = "CloudSave/Paid", HeldKeys = CountKey + "/";
constexpr double SecondsAfterPurchase = 5, SecondsToNextTry = 30;

// How much of it the copy of the account holds. Who has signed out can come back to what his linked one has.
int Held() {
    double held = Preferences::Number(HeldKeys + Account::Id());
    if (Account::LinkedId().empty())
        for (const std::string& key : Preferences::Keys(HeldKeys)) held = std::max(held, Preferences::Number(key));
    return int(held);
}

// Once any of this changes, the server is asked again which copy it has, and whether it takes this one.
std::vector<std::string> Situation() {
    std::vector<std::string> all = CloudMarks::Known();
    all.push_back(Account::Id());
    all.push_back(std::to_string(DueUploads::Count()));
    all.push_back(std::to_string(Held()));
    all.push_back(DamagedRecords::HavePlayers() ? "damaged" : "whole");
    all.push_back(CloudMarks::Asked());
    return all;
}
std::vector<std::string> settled;  // in this one there is nothing to do, or the player has to choose first

const Subscription known = On::KnownOnlyHere.Listen(DueUploads::MakeDue);

// It may lack the copies that this device knows to be there, and even the accounts.
const Subscription forgotten = On::ServerPutBack.Listen([] {
    if (!Preferences::Keys(HeldKeys).empty()) DueUploads::MakeDue();
});
}  // namespace

Task<> DueUploads::AfterPurchase() {
    MakeDue();
    co_await RealDelay(SecondsAfterPurchase);
    co_await Try();
}

Task<> DueUploads::Try() {
    if (!Account::IsSignedIn() || Situation() == settled) co_return;
    CloudSave::UploadEnd end = co_await (IsDue() ? CloudSave::UploadUnasked() : CloudSave::MakeWay());
    bool isDone = end == CloudSave::UploadEnd::Done && !IsDue();
    if (isDone || end == CloudSave::UploadEnd::NeedsConsent) settled = Situation();
}

Task<> DueUploads::Keep() {
    // He may have played on another device meanwhile.
    static const Subscription back = On::Foreground.Listen([] {
        settled.clear();
        Try();
    });
    for (;; co_await RealDelay(SecondsToNextTry)) co_await Try();
}

bool DueUploads::IsDue() { return Account::HasAnothersProgress() || (Account::IsSignedIn() && Held() < Count()); }

int DueUploads::Count() { return int(Preferences::Number(CountKey)); }

void DueUploads::MakeDue() { Preferences::Set(CountKey, Count() + 1); }

void DueUploads::NoteHeld(const std::string& account, int count) { Preferences::Set(HeldKeys + account, count); }
