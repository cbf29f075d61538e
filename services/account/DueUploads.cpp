#include "services/account/DueUploads.h"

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

int Held() { return int(Preferences::Number(HeldKey)); }

const Subscription known = On::KnownOnlyHere.Listen(DueUploads::MakeDue);

// It may lack the copies that this device knows to be there, and even the accounts.
const Subscription forgotten = On::ServerPutBack.Listen([] {
    if (Held() > 0) DueUploads::MakeDue();
});

// Tells of the copy that is in the way; but no guest who has nothing to lose. False: it cannot be had now.
Task<bool> AskPlayer() {
    bool mayAsk = !Account::LinkedId().empty() || DamagedRecords::HavePlayers() || DueUploads::IsDue();
    if (!mayAsk || asked == CloudSave::InTheWay()) co_return true;
    asked = CloudSave::InTheWay();
    std::optional<CloudSave::Stored> copy = co_await CloudSave::Download();
    if (copy) On::UploadHeldUp.Post(*copy);
    else asked.clear();
    co_return copy.has_value();
}
}  // namespace

Task<> DueUploads::AfterPurchase() {
    MakeDue();
    co_await RealDelay(SecondsAfterPurchase);
    co_await Try();
}

Task<> DueUploads::Try() {
    if (!Account::IsSignedIn()) co_return;
    const bool isAnswered =
        IsDue() ? co_await CloudSave::Upload() != CloudSave::UploadEnd::Failed : co_await CloudSave::Look();
    if (!isAnswered) co_return;
    const bool isSettled = CloudSave::InTheWay().empty() ? !IsDue() : co_await AskPlayer();
    if (isSettled) settledUntil[Account::Id()] = Time::Real() + SecondsToNextLook;
}

Task<> DueUploads::Keep() {
    // He may play on another device while this one stays open.
    static const Subscription back[] = {On::Foreground.Listen([] { Try(); }), On::GotFocus.Listen([] { Try(); })};
    for (;; co_await RealDelay(SecondsToNextTry))
        if (Time::Real() >= settledUntil[Account::Id()]) co_await Try();
}

bool DueUploads::IsDue() { return Account::IsSignedIn() && Held() < Count(); }

int DueUploads::Count() { return int(Preferences::Number(DueKey)); }

void DueUploads::MakeDue() {
    Preferences::Set(DueKey, Count() + 1);
    settledUntil.clear();
    asked.clear();
}

void DueUploads::NoteHeld(int count) { Preferences::Set(HeldKey, count); }
