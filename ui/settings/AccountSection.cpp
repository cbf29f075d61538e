// The part of the settings that says who the player is, and links him to Google, Facebook or Apple.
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

std::string LowerCaseId() {
    std::string id = Account::GetId();
    for (char& letter : id) letter = char(std::tolower(letter));
    return id;
}

std::string Shortened(const std::string& id) {
    constexpr size_t Kept = 6;  // at each end
    return id.size() <= 2 * Kept ? id : id.substr(0, Kept) + "..." + id.substr(id.size() - Kept);
}

Task<> SignOut() {
    Hold spinner = ShowSpinner();
    co_await Authenticator().SignOut();
    // While the disk is full, the device has not noted that he has left: it must not tell the server either.
    if (!Preferences::HasUnsavedChanges()) co_await Account::WaitWithTimeout(Authenticator().SignInDeviceOnly());
    ReloadMenu();
}

Task<> Link(AuthProvider provider) {
    Hold spinner = ShowSpinner();
    if (!co_await Account::EnsureSignedIn()) co_return ShowServerUnreachable();
    const UserInfo linked = co_await Authenticator().LinkProvider(provider);
    if (linked.UserId.empty()) co_return ShowServerUnreachable();
    PendingUploads::UploadIfPending();
}

// He finds his progress in the account as he has left it. What is only here, whoever takes a copy next would take away.
Task<> StoreBefore(std::function<void()> leaving) {
    if (Account::GetLinkedId() == Save::General.Player) PendingUploads::MarkAsPending();
    Hold spinner = ShowSpinner();
    if (PendingUploads::IsPending()) co_await Account::WaitWithTimeout(PendingUploads::UploadIfPending());
    spinner.Release();
    bool isLeftHere = Account::GetLinkedId() == Save::General.Player && PendingUploads::IsPending();
    if (!isLeftHere) co_return leaving();
    GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "Are you sure?", "Leaves_Progress", true, leaving, {});
}

class AccountSection : public Component {
public:
    Object *objLoginGoogle = nullptr, *objLoginApple = nullptr;
    Text *txtGoogleButton = nullptr, *txtFacebookButton = nullptr, *txtAppleButton = nullptr;
    Text* tmpId = nullptr;
    Object* tmpCopy = nullptr;
    FIELDS(objLoginGoogle, objLoginApple, txtGoogleButton, txtFacebookButton, txtAppleButton, tmpId, tmpCopy)
    ACTIONS(LoginWith, CopyId, SignOutClick)

    void LoginWith(AuthProvider provider) {
        if (!HasLinked(provider)) StoreBefore([provider] { Link(provider); });
    }

    void CopyId() {
        if (!Account::IsSignedIn()) return;
        Window::CopyToClipboard(LowerCaseId());
        ShowToast("Copy ID to clipboard");
    }

    void SignOutClick() {
        GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "Confirm", "Sign_Out_Question", true,
                                     [] { StoreBefore(SignOut); }, {});
    }

private:
    void OnWake() override {
        Listen(On::LanguageChanged, &AccountSection::Refresh);
        SubscribeToMessages<SignedInMessage, SignedOutMessage, AuthProviderLinkedMessage, AuthProviderUnlinkedMessage,
                            ReadedSaveVersionMessage, ReadedUserMetadataMessage, UpdatedUserMetadataMessage>(
            Owner(), [this] { Refresh(); });
    }
    void OnEnable() override {
        Authenticator().SignIn();  // the game may have started without a connection
        Refresh();
        if (Account::TakeAccountLostNotice()) ShowToast("Account_Lost");
    }

    void Refresh() {
        objLoginGoogle->SetActive(GetSetting("Platform") == "Android");
        objLoginApple->SetActive(GetSetting("Platform") == "iOS" && Authenticator().Supports(AuthProvider::Apple));
        auto label = [](AuthProvider provider) { return Tr(HasLinked(provider) ? "Unlink_Account" : "Link_Account"); };
        txtGoogleButton->SetText(label(AuthProvider::Google));
        txtFacebookButton->SetText(label(AuthProvider::Facebook));
        txtAppleButton->SetText(label(AuthProvider::Apple));
        tmpId->SetText("ID " + Shortened(LowerCaseId()));
        tmpId->Owner().SetActive(Account::IsSignedIn());
        tmpCopy->SetActive(Account::IsSignedIn());
    }
};
COMPONENT(AccountSection)
}  // namespace
