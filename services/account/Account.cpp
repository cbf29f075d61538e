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
constexpr double ServerTimeout = 10;  // seconds
const std::string AccountMigratedKey = "old_account_moved", AccountLostKey = "account_lost";

// Reads the account from the user's record, where the first versions of the game stored it. Players can edit that
// record, so the server later checks the account when the device signs in.
void MigrateAccountFromUserRecord(IAuthenticatorService& service) {
    const UserSave& oldRecord = Save::User;
    if (!oldRecord.IsDeviceLoggedIn() || service.IsSignedIn() || Preferences::HasKey(AccountMigratedKey)) return;
    Preferences::Set(AccountMigratedKey, 1);
    service.SetSignedInUser(UserInfo::Create(
        {oldRecord.id, oldRecord.googleId, oldRecord.appleId, oldRecord.facebookId}, oldRecord.name, oldRecord.avatar));
}

const ScriptCondition signedIn("account", "the player is signed in", [](ScriptWords&) {
    return ScriptResult{Account::IsSignedIn(), Account::IsSignedIn() ? Account::GetId() : "nobody"};
});
}  // namespace

namespace Account {
Task<> SignInAtStart() {
    auto* service = Game().GetService<IAuthenticatorService>();
    if (!service) co_return;
    MigrateAccountFromUserRecord(*service);
    if (!IsSignedIn()) co_await WaitWithTimeout(service->SignIn());
}

Task<> WaitWithTimeout(Task<> task) {
    double timeoutAt = Time::NowIncludingPauses() + ServerTimeout;
    co_await WaitUntil{[&] { return task.IsDone() || Time::NowIncludingPauses() >= timeoutAt; }};
}

Task<bool> EnsureSignedIn() {
    auto* service = Game().GetService<IAuthenticatorService>();
    if (service && !IsSignedIn()) co_await WaitWithTimeout(service->SignIn());
    co_return IsSignedIn();
}

bool IsSignedIn() { return GetUser(); }

std::string GetId() { return IsSignedIn() ? GetUser()->UserId : ""; }

std::string GetLinkedAccountId() { return IsSignedIn() && GetUser()->IsLinked() ? GetId() : ""; }

UserInfo* GetUser() {
    auto* service = Game().GetService<IAuthenticatorService>();
    return service && service->User ? &*service->User : nullptr;
}

std::vector<std::string> GetIdentityHashes() {
    // Long enough to distinguish the players of one device, and short because stores return the hashes with each
    // purchase.
    constexpr size_t hashLength = 8;
    std::vector<std::string> hashes;
    if (IsSignedIn())
        for (const ProviderInfo& identity : GetUser()->Providers)
            if (ToAuthenticationProvider(identity.ProviderId) != AuthProvider::Device)
                hashes.push_back(Keys::HashSecret(identity.ProviderId + "/" + identity.UserId).substr(0, hashLength));
    return hashes;
}

bool HasProgressOfAnotherPlayer() {
    return !GetLinkedAccountId().empty() && GetLinkedAccountId() != Save::General.Player;
}

void AssignProgressToAccount() {
    if (!HasProgressOfAnotherPlayer()) return;
    Hold transaction = Preferences::BeginTransaction();
    Purchases::AddPaymentOwner(Save::General.Player, GetLinkedAccountId());
    // Stores the guest's ID if this may be the wrong account, so that a later sign-in can still transfer the guest's
    // purchases.
    const bool hadNoSave =
        Save::General.LeftBy.empty() && CloudMarks::CanReplaceCloudSave(CloudMarks::GetCloudRevisionId());
    Save::General.SetPlayer(GetLinkedAccountId(), hadNoSave ? Save::General.Guest : "");
    Purchases::RestoreMissingPurchases();
}

void ReclaimProgressAfterSignIn() {
    for (const std::string& identity : GetIdentityHashes()) {
        const std::string key = "Identities/" + identity, previousAccount = Preferences::GetText(key);
        Purchases::AddPaymentOwner(previousAccount, GetId());
        if (Save::General.HasBelongedToPlayer(previousAccount)) AssignProgressToAccount();
        Preferences::Set(key, GetId());
    }
}

void MarkAccountAsLost() { Preferences::Set(AccountLostKey, 1); }

bool HasAccountLostNotice() { return Preferences::HasKey(AccountLostKey); }

bool ConsumeAccountLostNotice() {
    bool isLost = HasAccountLostNotice();
    Preferences::Delete(AccountLostKey);
    return isLost;
}
}  // namespace Account
