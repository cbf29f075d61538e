// The part of the settings that says who the player is, and links him to Google, Facebook or Apple.
#include "engine/Window.h"
#include "engine/device/Language.h"
#include "engine/device/Preferences.h"
#include "engine/screen/Text.h"
#include "framework/Settings.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/Tell.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/player/General.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/DueUploads.h"
#include "services/account/Messages.h"
#include "ui/settings/Waits.h"

namespace {
IAuthenticatorService& Authenticator() { return *Game().GetService<IAuthenticatorService>(); }

bool HasLinked(AuthProvider provider) { return Account::IsSignedIn() && Account::User()->HasLinked(provider); }

std::string LowerCaseId() {
    std::string id = Account::Id();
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
    if (!Preferences::IsBehind()) co_await Account::Patiently(Authenticator().SignInDeviceOnly());
    ReloadMenu();
}

Task<> Link(AuthProvider provider) {
    Hold spinner = ShowSpinner();
    if (!co_await Account::Reach()) co_return TellUnreachable();
    const UserInfo linked = co_await Authenticator().LinkProvider(provider);
    if (linked.UserId.empty()) co_return TellUnreachable();
    DueUploads::Try();
}

// He finds his progress in the account as he has left it. What is only here, whoever takes a copy next would take away.
Task<> StoreBefore(std::function<void()> leaving) {
    if (Account::LinkedId() == Save::General.Player) DueUploads::MakeDue();
    Hold spinner = ShowSpinner();
    if (DueUploads::IsDue()) co_await Account::Patiently(DueUploads::Try());
    spinner.Release();
    bool isLeftHere = Account::LinkedId() == Save::General.Player && DueUploads::IsDue();
    if (!isLeftHere) co_return leaving();
    Panel<UIConfirm>().OnShow(ConfirmType::NoYes, "Are you sure?", "Leaves_Progress", true, leaving, {});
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
        Window::Copy(LowerCaseId());
        Tell("Copy ID to clipboard");
    }

    void SignOutClick() {
        Panel<UIConfirm>().OnShow(ConfirmType::NoYes, "Confirm", "Sign_Out_Question", true,
                                  [] { StoreBefore(SignOut); }, {});
    }

private:
    void OnWake() override {
        Listen(On::LanguageChanged, &AccountSection::Refresh);
        AfterEach<SignedInMessage, SignedOutMessage, AuthProviderLinkedMessage, AuthProviderUnlinkedMessage,
                  ReadedSaveVersionMessage, ReadedUserMetadataMessage, UpdatedUserMetadataMessage>(
            Owner(), [this] { Refresh(); });
    }
    void OnEnable() override {
        Authenticator().SignIn();  // the game may have started without a connection
        Refresh();
        if (Account::TakeLoss()) Tell("Account_Lost");
    }

    void Refresh() {
        objLoginGoogle->SetActive(Setting("Platform") == "Android");
        objLoginApple->SetActive(Setting("Platform") == "iOS" && Authenticator().Supports(AuthProvider::Apple));
        auto label = [](AuthProvider provider) { return Tr(HasLinked(provider) ? "Unlink_Account" : "Link_Account"); };
        txtGoogleButton->Set(label(AuthProvider::Google));
        txtFacebookButton->Set(label(AuthProvider::Facebook));
        txtAppleButton->Set(label(AuthProvider::Apple));
        tmpId->Set("ID " + Shortened(LowerCaseId()));
        tmpId->Owner().SetActive(Account::IsSignedIn());
        tmpCopy->SetActive(Account::IsSignedIn());
    }
};
COMPONENT(AccountSection)
}  // namespace
