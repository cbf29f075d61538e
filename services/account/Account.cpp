#include "services/account/Account.h"

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/script/Script.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/Purchases.h"
#include "server/Keys.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/CloudMarks.h"

namespace {
constexpr double Patience = 10;  // seconds
const std::string MovedKey = "old_account_moved", LostKey = "account_lost";

// The first versions kept the account in the user's record. Anybody can write an id there, so it is only a hint: the
// first call that needs a token signs the device in, and the server's word holds.
void MoveOldAccount(IAuthenticatorService& service) {
    const UserSave& old = Save::User;
    if (!old.IsDeviceLoggedIn() || service.IsSignedIn() || Preferences::HasKey(MovedKey)) return;
    Preferences::Set(MovedKey, 1);
    service.SetSignedInUser(
        UserInfo::Create({old.id, old.googleId, old.appleId, old.facebookId}, old.name, old.avatar));
}

const ScriptCondition signedIn("account", "the player is signed in", [](ScriptWords&) {
    return ScriptResult{Account::IsSignedIn(), Account::IsSignedIn() ? Account::GetId() : "nobody"};
});
}  // namespace

namespace Account {
Task<> SignInAtStart() {
    auto* service = Game().GetService<IAuthenticatorService>();
    if (!service) co_return;
    MoveOldAccount(*service);
    if (!IsSignedIn()) co_await WaitWithTimeout(service->SignIn());
}

Task<> WaitWithTimeout(Task<> task) {
    double limit = Time::RealNow() + Patience;
    co_await WaitUntil{[&] { return task.IsDone() || Time::RealNow() >= limit; }};
}

Task<bool> EnsureSignedIn() {
    auto* service = Game().GetService<IAuthenticatorService>();
    if (service && !IsSignedIn()) co_await WaitWithTimeout(service->SignIn());
    co_return IsSignedIn();
}

bool IsSignedIn() { return GetUser(); }

std::string GetId() { return IsSignedIn() ? GetUser()->UserId : ""; }

std::string GetLinkedId() { return IsSignedIn() && GetUser()->IsLinked() ? GetId() : ""; }

UserInfo* GetUser() {
    auto* service = Game().GetService<IAuthenticatorService>();
    return service && service->User ? &*service->User : nullptr;
}

std::vector<std::string> GetIdentityHashes() {
    constexpr size_t length = 8;  // tells apart whoever shares a device, and is short, as a store gives it back
    std::vector<std::string> hashes;
    if (IsSignedIn())
        for (const ProviderInfo& identity : GetUser()->Providers)
            if (ToAuthenticationProvider(identity.ProviderId) != AuthProvider::Device)
                hashes.push_back(Keys::Hash(identity.ProviderId + "/" + identity.UserId).substr(0, length));
    return hashes;
}

bool HasProgressOfAnotherPlayer() { return !GetLinkedId().empty() && GetLinkedId() != Save::General.Player; }

void AssignProgressToAccount() {
    if (!HasProgressOfAnotherPlayer()) return;
    Hold together = Preferences::BeginTransaction();
    Purchases::TransferPayments(Save::General.Player, GetLinkedId());
    // Where the account had no game before, it may be the wrong one: what he has bought as a guest can still go along.
    const bool hadNoGame = Save::General.LeftBy.empty() && CloudMarks::CanReplace(CloudMarks::GetStoredMark());
    Save::General.SetPlayer(GetLinkedId(), hadNoGame ? Save::General.Guest : "");
    Purchases::RestoreMissing();
}

void HandleReturnToAccount() {
    for (const std::string& identity : GetIdentityHashes()) {
        const std::string key = "Identities/" + identity, last = Preferences::GetText(key);
        Purchases::TransferPayments(last, GetId());
        if (Save::General.HasBelongedTo(last)) AssignProgressToAccount();
        Preferences::Set(key, GetId());
    }
}

void MarkAccountAsLost() { Preferences::Set(LostKey, 1); }

bool IsAccountLost() { return Preferences::HasKey(LostKey); }

bool TakeAccountLostNotice() {
    bool isLost = IsAccountLost();
    Preferences::Delete(LostKey);
    return isLost;
}
}  // namespace Account
