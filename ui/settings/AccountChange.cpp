// Signing out and linking a sign-in provider. Both can leave the current account: a provider may already belong to
// another account of the player. So the game first uploads the saved game to the account that the player leaves.
#include "ui/settings/AccountChange.h"

#include "engine/device/Preferences.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/player/General.h"
#include "services/account/Account.h"
#include "services/account/PendingUploads.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
IAuthenticatorService& Authenticator() { return *Game().GetService<IAuthenticatorService>(); }

bool DoesLinkedAccountOwnSavedGame() { return Account::GetLinkedAccountId() == Save::General.OwnerId; }

// Uploads the latest state of the saved game, and then calls `leaveAccount`. If the upload fails or takes too long,
// first asks whether to leave anyway.
Task<> UploadAndLeaveAccount(std::function<void()> leaveAccount) {
    ScopedHold spinner = ShowSpinner();
    if (DoesLinkedAccountOwnSavedGame()) PendingUploads::RequestUpload();
    if (PendingUploads::IsUploadPending()) co_await Account::WaitForServerCall(PendingUploads::SyncWithCloud());
    spinner.Release();
    const bool wouldLoseProgress = PendingUploads::IsUploadPending() && DoesLinkedAccountOwnSavedGame();
    if (wouldLoseProgress) GetPanel<UIConfirm>().Ask(GreenYesButton, "Are you sure?", "Leaves_Progress", leaveAccount);
    else leaveAccount();
}

Task<> SignOutNow() {
    ScopedHold spinner = ShowSpinner();
    co_await Authenticator().SignOut();
    // Contacts the server only if the sign-out could be saved on this device. Saving fails if the disk is full.
    if (!Preferences::HasUnsavedChanges()) co_await Account::WaitForServerCall(Authenticator().SignInDeviceOnly());
    ReloadMenu();
}

Task<> LinkProviderNow(AuthProvider provider) {
    ScopedHold spinner = ShowSpinner();
    bool isLinked = false;
    const bool isSignedIn = co_await Account::EnsureSignedIn();
    if (isSignedIn) {
        const UserInfo linkedUser = co_await Authenticator().LinkProvider(provider);
        isLinked = !linkedUser.UserId.empty();
    }
    if (isLinked) PendingUploads::SyncWithCloud();
    else ShowServerUnreachable();
}
}  // namespace

void AccountChange::LinkProvider(AuthProvider provider) {
    UploadAndLeaveAccount([provider] { LinkProviderNow(provider); });
}

void AccountChange::SignOut() { UploadAndLeaveAccount(SignOutNow); }
