// Signs the player in, and finds the signed-in account. ProgressOwner.cpp contains the functions about the owner of the
// progress.
#include "services/account/Account.h"

#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/script/Script.h"
#include "save/player/User.h"
#include "services/account/AuthenticatorService.h"

namespace {
constexpr double ServerTimeout = 10;  // seconds
const std::string AccountMigratedKey = "old_account_moved";

// Reads the account from the user's record, where the first versions of the game stored it. Players can edit that
// record, so the server later checks the account when the device signs in.
void MigrateAccountFromUserRecord(IAuthenticatorService& service) {
    const UserSave& userRecord = Save::User;
    if (!userRecord.IsDeviceLoggedIn() || service.IsSignedIn() || Preferences::HasKey(AccountMigratedKey)) return;
    Preferences::Set(AccountMigratedKey, 1);
    const AccountIds accountIds{.Id = userRecord.id,
                                .GoogleId = userRecord.googleId,
                                .AppleId = userRecord.appleId,
                                .FacebookId = userRecord.facebookId};
    service.SetSignedInUser(UserInfo::Create(accountIds, userRecord.name, userRecord.avatar));
}

const ScriptCondition signedIn("account", "the player is signed in", [](ScriptWords&) {
    const bool isSignedIn = Account::IsSignedIn();
    return ScriptResult{.IsTrue = isSignedIn, .Actual = isSignedIn ? Account::GetId() : "nobody"};
});
}  // namespace

namespace Account {
Task<> SignInAtStart() {
    auto* service = Game().GetService<IAuthenticatorService>();
    if (!service) co_return;
    MigrateAccountFromUserRecord(*service);
    if (!IsSignedIn()) co_await WaitForServerCall(service->SignIn());
}

Task<> WaitForServerCall(Task<> serverCall) {
    const double timeoutAt = Time::RealTimeNow() + ServerTimeout;
    co_await WaitUntil{[&] { return serverCall.IsDone() || Time::RealTimeNow() >= timeoutAt; }};
}

Task<bool> EnsureSignedIn() {
    auto* service = Game().GetService<IAuthenticatorService>();
    if (service && !IsSignedIn()) co_await WaitForServerCall(service->SignIn());
    co_return IsSignedIn();
}

bool IsSignedIn() { return GetUser(); }

std::string GetId() { return IsSignedIn() ? GetUser()->UserId : ""; }

std::string GetLinkedAccountId() { return IsSignedIn() && GetUser()->HasLinkedSignInProvider() ? GetId() : ""; }

UserInfo* GetUser() {
    auto* service = Game().GetService<IAuthenticatorService>();
    return service && service->User ? &*service->User : nullptr;
}
}  // namespace Account
