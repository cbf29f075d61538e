#include "services/account/AccountUpdate.h"

#include "engine/device/Preferences.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"

namespace {
// Called if the player has linked the account, but the response to that request was lost. Does what the response would
// have caused: stores the account, and requests an upload of the progress on this device.
void CompleteLinking(const UserInfo& user) { Game().GetService<IAuthenticatorService>()->SetSignedInUser(user); }

void UpdateSignedInUser(const AccountIds& ids, const std::string& name, const std::string& avatar, bool isBanned) {
    UserInfo* user = Account::GetUser();
    const bool isSignedInToThisAccount = user && user->UserId == ids.Id;
    if (!isSignedInToThisAccount) return;
    const bool wasLinked = user->HasLinkedSignInProvider();
    // Changes the account only in memory. The authenticator service saves it when the app is paused.
    user->DisplayName = name;
    user->PhotoUrl = avatar;
    user->Banned = isBanned;
    user->UpdateLinkedProviders(ids);
    if (!wasLinked && user->HasLinkedSignInProvider()) CompleteLinking(*user);
}
}  // namespace

void ApplyServerResponse(const SaveVersionInfo& response) {
    UpdateSignedInUser(response, response.UserName, response.UserAvatar, response.IsPlayerBanned());
}

void ApplyServerResponse(const CloudSaveInfo& response) {
    UpdateSignedInUser(response, response.Name, response.Avatar, response.IsPlayerBanned());
    Preferences::Set("cloud_save_version", response.SaveVersion);
    Preferences::Flush();
}
