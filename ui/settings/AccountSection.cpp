// The section of the settings that shows the player's account and links it to a sign-in provider.
#include "engine/Window.h"
#include "engine/device/Language.h"
#include "engine/device/Preferences.h"
#include "engine/screen/Text.h"
#include "framework/Settings.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/player/General.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Messages.h"
#include "services/account/PendingUploads.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
IAuthenticatorService& Authenticator() { return *Game().GetService<IAuthenticatorService>(); }

bool HasLinked(AuthProvider provider) { return Account::IsSignedIn() && Account::GetUser()->HasLinked(provider); }

std::string GetAccountIdInLowerCase() {
    std::string id = Account::GetId();
    for (char& letter : id) letter = char(std::tolower(letter));
    return id;
}

std::string ShortenId(const std::string& id) {
    constexpr size_t visibleLength = 6;  // characters at each end
    if (id.size() <= 2 * visibleLength) return id;
    return id.substr(0, visibleLength) + "..." + id.substr(id.size() - visibleLength);
}

Task<> SignOut() {
    ScopedHold spinner = ShowSpinner();
    co_await Authenticator().SignOut();
    // Contacts the server only if the sign-out could be saved on this device. Saving fails if the disk is full.
    if (!Preferences::HasUnsavedChanges()) co_await Account::WaitForServerCall(Authenticator().SignInDeviceOnly());
    ReloadMenu();
}

void StartUploadInBackground() { PendingUploads::SyncWithCloud(); }

Task<> Link(AuthProvider provider) {
    ScopedHold spinner = ShowSpinner();
    bool isLinked = false;
    const bool isSignedIn = co_await Account::EnsureSignedIn();
    if (isSignedIn) {
        const UserInfo linkedUser = co_await Authenticator().LinkProvider(provider);
        isLinked = !linkedUser.UserId.empty();
    }
    if (isLinked) StartUploadInBackground();
    else ShowServerUnreachable();
}

bool DoesLinkedAccountOwnSavedGame() { return Account::GetLinkedAccountId() == Save::General.OwnerId; }

// Uploads the latest state of the saved game. Gives up after a timeout.
Task<> UploadSavedGame() {
    if (DoesLinkedAccountOwnSavedGame()) PendingUploads::RequestUpload();
    ScopedHold spinner = ShowSpinner();
    if (PendingUploads::IsUploadPending()) co_await Account::WaitForServerCall(PendingUploads::SyncWithCloud());
}

// Calls `leaveAccount` after an upload, so that the account contains the latest state. If the upload fails, first asks
// whether to leave anyway. Linking a provider can also leave the account, because the provider may already belong to
// another account of the player.
Task<> UploadAndLeaveAccount(std::function<void()> leaveAccount) {
    co_await UploadSavedGame();
    const bool hasUploadFailed = PendingUploads::IsUploadPending();
    if (hasUploadFailed && DoesLinkedAccountOwnSavedGame())
        GetPanel<UIConfirm>().Ask(GreenYesButton, "Are you sure?", "Leaves_Progress", leaveAccount);
    else leaveAccount();
}

class AccountSection : public Component {
public:
    Object *objLoginGoogle = nullptr, *objLoginApple = nullptr;  // buttons that link the account
    Text *txtGoogleButton = nullptr, *txtFacebookButton = nullptr, *txtAppleButton = nullptr;
    Text* tmpId = nullptr;      // shortened account ID
    Object* tmpCopy = nullptr;  // button that copies the complete ID
    FIELDS(objLoginGoogle, objLoginApple, txtGoogleButton, txtFacebookButton, txtAppleButton, tmpId, tmpCopy)
    ACTIONS(LoginWith, CopyId, SignOutClick)

    // Links the account to a provider. Linked providers cannot be unlinked here, only by signing out.
    void LoginWith(AuthProvider provider) {
        if (!HasLinked(provider)) UploadAndLeaveAccount([provider] { Link(provider); });
    }

    void CopyId() {
        if (!Account::IsSignedIn()) return;
        Window::CopyToClipboard(GetAccountIdInLowerCase());
        ShowNotice("Copy ID to clipboard");
    }

    void SignOutClick() {
        GetPanel<UIConfirm>().Ask(GreenYesButton, "Confirm", "Sign_Out_Question",
                                  [] { UploadAndLeaveAccount(SignOut); });
    }

private:
    void OnWake() override {
        Listen(On::LanguageChanged, &AccountSection::Refresh);
        SubscribeToAccountMessages<SignedInMessage, SignedOutMessage, AuthProviderLinkedMessage,
                                   AuthProviderUnlinkedMessage, ReadedSaveVersionMessage, ReadedUserMetadataMessage,
                                   UpdatedUserMetadataMessage>(Owner(), [this] { Refresh(); });
    }
    void OnEnable() override {
        Authenticator().SignIn();  // the game may have started without a connection
        Refresh();
        if (Account::ClearLostAccountMessage()) ShowNotice("Account_Lost");
    }

    void Refresh() {
        ShowLinkButtons();
        ShowAccountId();
    }
    // Shows the buttons of the sign-in providers for this platform. Facebook is available on all platforms.
    void ShowLinkButtons() {
        const std::string platform = GetSetting("Platform");
        objLoginGoogle->SetActive(platform == "Android");
        objLoginApple->SetActive(platform == "iOS" && Authenticator().Supports(AuthProvider::Apple));
        txtGoogleButton->SetText(GetLinkButtonText(AuthProvider::Google));
        txtFacebookButton->SetText(GetLinkButtonText(AuthProvider::Facebook));
        txtAppleButton->SetText(GetLinkButtonText(AuthProvider::Apple));
    }
    void ShowAccountId() {
        tmpId->SetText("ID " + ShortenId(GetAccountIdInLowerCase()));
        tmpId->Owner().SetActive(Account::IsSignedIn());
        tmpCopy->SetActive(Account::IsSignedIn());
    }
    static std::string GetLinkButtonText(AuthProvider provider) {
        return Tr(HasLinked(provider) ? "Unlink_Account" : "Link_Account");
    }
};
COMPONENT(AccountSection);
}  // namespace
