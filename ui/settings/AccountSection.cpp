// The section of the settings that shows the player's account and links it to a sign-in provider, such as Google. A
// linked account can be used on several devices.
#include "engine/Window.h"
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "framework/Settings.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Messages.h"
#include "ui/settings/AccountChange.h"

namespace {
constexpr const char *LinkTextKey = "Link_Account",
                     *AlreadyLinkedTextKey = "Unlink_Account";  // unlinking is impossible

IAuthenticatorService& Authenticator() { return *Game().GetService<IAuthenticatorService>(); }

bool HasLinked(AuthProvider provider) { return Account::IsSignedIn() && Account::GetUser()->HasLinked(provider); }

std::string GetAccountIdInLowerCase() {
    std::string id = Account::GetId();
    for (char& letter : id) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return id;
}

std::string ShortenId(const std::string& id) {
    constexpr size_t visibleLength = 6;  // characters at each end
    if (id.size() <= 2 * visibleLength) return id;
    return id.substr(0, visibleLength) + "..." + id.substr(id.size() - visibleLength);
}

class AccountSection : public Component {
public:
    Object *objLoginGoogle = nullptr, *objLoginApple = nullptr;  // buttons that link the account
    Text *txtGoogleButton = nullptr, *txtFacebookButton = nullptr, *txtAppleButton = nullptr;
    Text* tmpId = nullptr;      // shortened account ID
    Object* tmpCopy = nullptr;  // button that copies the complete ID
    FIELDS(objLoginGoogle, objLoginApple, txtGoogleButton, txtFacebookButton, txtAppleButton, tmpId, tmpCopy)
    ACTIONS(LoginWith, CopyId, SignOutClick)

    // Links the account to a provider. Has no effect if it is already linked.
    void LoginWith(AuthProvider provider) {
        if (!HasLinked(provider)) AccountChange::LinkProvider(provider);
    }

    void CopyId() {
        if (!Account::IsSignedIn()) return;
        Window::CopyToClipboard(GetAccountIdInLowerCase());
        ShowNotice("Copy ID to clipboard");
    }

    void SignOutClick() {
        GetPanel<UIConfirm>().Ask(GreenYesButton, "Confirm", "Sign_Out_Question", AccountChange::SignOut);
    }

private:
    void OnWake() override {
        Listen(On::LanguageChanged, &AccountSection::Refresh);
        // All messages after which the account or its providers may be different.
        SubscribeToAccountMessages<SignedInMessage, SignedOutMessage, AuthProviderLinkedMessage,
                                   AuthProviderUnlinkedMessage, ReadedSaveVersionMessage, ReadedUserMetadataMessage,
                                   UpdatedUserMetadataMessage>(Owner(), [this] { Refresh(); });
    }
    void OnEnable() override {
        Authenticator().SignIn();  // tries again in the background if the game has started without a connection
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
        return Tr(HasLinked(provider) ? AlreadyLinkedTextKey : LinkTextKey);
    }
};
COMPONENT(AccountSection);
}  // namespace
