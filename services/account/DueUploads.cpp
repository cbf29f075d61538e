#include "services/account/DueUploads.h"

#include "engine/device/Preferences.h"
#include "services/account/Account.h"
#include "services/account/CloudMarks.h"
#include "services/account/CloudSave.h"
#include "services/account/ServerMark.h"

namespace {
const std::string CountKey = "CloudSave/Paid";
constexpr double SecondsAfterPurchase = 5, SecondsToNextTry = 30;
const std::string NoAccount = "";

// How much of it an account's copy holds. Only accounts in which something was due have it, or stored a copy.
std::string HeldKey(const std::string& account) { return CountKey + "/" + account; }

int HeldBy(const std::string& account, int otherwise) { return int(Preferences::Number(HeldKey(account), otherwise)); }

// What has become due while he was in no account is due to the next one.
bool IsDue() {
    int count = DueUploads::Count();
    return Account::IsSignedIn() && HeldBy(Account::Id(), HeldBy(NoAccount, count)) < count;
}

void Add() {
    int count = DueUploads::Count();
    Preferences::Set(HeldKey(Account::Id()), HeldBy(Account::Id(), count));
    Preferences::Set(CountKey, count + 1);
}

// It may lack the copies that this device knows to be there, and even the accounts: then the next one has to hold it.
const Subscription forgotten = On::ServerPutBack.Listen([] {
    if (!CloudMarks::HasStoredAnywhere()) return;
    Preferences::Set(HeldKey(NoAccount), HeldBy(NoAccount, DueUploads::Count()));
    Add();
});
}  // namespace

Task<> DueUploads::AfterPurchase() {
    Add();
    co_await Delay(SecondsAfterPurchase);
    co_await Try();
}

Task<> DueUploads::Try() {
    if (IsDue()) co_await CloudSave::UploadUnasked();
}

Task<> DueUploads::Keep() {
    for (;; co_await Delay(SecondsToNextTry)) co_await Try();
}

int DueUploads::Count() { return int(Preferences::Number(CountKey)); }

void DueUploads::NoteHeld(const std::string& account, int count) {
    Preferences::Set(HeldKey(account), count);
    if (account == Account::Id()) Preferences::Delete(HeldKey(NoAccount));
}
