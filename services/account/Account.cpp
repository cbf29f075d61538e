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
    if (!old.IsDeviceLoggedIn() || service.IsSignedIn() || Preferences::Has(MovedKey)) return;
    Preferences::Set(MovedKey, 1);
    service.Adopt(UserInfo::Of({old.id, old.googleId, old.appleId, old.facebookId}, old.name, old.avatar));
}

const ScriptQuestion signedIn("account", "the player is signed in", [](ScriptWords&) {
    return ScriptAnswer{Account::IsSignedIn(), Account::IsSignedIn() ? Account::Id() : "nobody"};
});
}  // namespace

namespace Account {
Task<> Begin() {
    auto* service = Game().GetService<IAuthenticatorService>();
    if (!service) co_return;
    MoveOldAccount(*service);
    if (!IsSignedIn()) co_await Patiently(service->SignIn());
}

Task<> Patiently(Task<> call) {
    double limit = Time::Real() + Patience;
    co_await When{[&] { return call.Done() || Time::Real() >= limit; }};
}

Task<bool> Reach() {
    auto* service = Game().GetService<IAuthenticatorService>();
    if (service && !IsSignedIn()) co_await Patiently(service->SignIn());
    co_return IsSignedIn();
}

bool IsSignedIn() { return User(); }

std::string Id() { return IsSignedIn() ? User()->UserId : ""; }

std::string LinkedId() { return IsSignedIn() && User()->IsLinked() ? Id() : ""; }

UserInfo* User() {
    auto* service = Game().GetService<IAuthenticatorService>();
    return service && service->User ? &*service->User : nullptr;
}

std::vector<std::string> IdentityHashes() {
    constexpr size_t length = 8;  // tells apart whoever shares a device, and is short, as a store gives it back
    std::vector<std::string> hashes;
    if (IsSignedIn())
        for (const ProviderInfo& identity : User()->Providers)
            if (ToAuthenticationProvider(identity.ProviderId) != AuthProvider::Device)
                hashes.push_back(Keys::Hash(identity.ProviderId + "/" + identity.UserId).substr(0, length));
    return hashes;
}

bool HasAnothersProgress() { return !LinkedId().empty() && LinkedId() != Save::General.Player; }

void ClaimProgress() {
    if (!HasAnothersProgress()) return;
    Hold together = Preferences::Together();
    Purchases::PassOn(Save::General.Player, LinkedId());
    // Where the account had no game before, it may be the wrong one: what he has bought as a guest can still go along.
    const bool hadNoGame = Save::General.LeftBy.empty() && CloudMarks::IsKnown(CloudMarks::Stored());
    Save::General.SetPlayer(LinkedId(), hadNoGame ? Save::General.Guest : "");
    Purchases::GiveMissing();
}

void ComeBack() {
    for (const std::string& identity : IdentityHashes()) {
        const std::string key = "Identities/" + identity, last = Preferences::Text(key);
        Purchases::PassOn(last, Id());
        if (Save::General.IsOrWasOf(last)) ClaimProgress();
        Preferences::Set(key, Id());
    }
}

void NoteLoss() { Preferences::Set(LostKey, 1); }

bool HasLoss() { return Preferences::Has(LostKey); }

bool TakeLoss() {
    bool isLost = HasLoss();
    Preferences::Delete(LostKey);
    return isLost;
}
}  // namespace Account
