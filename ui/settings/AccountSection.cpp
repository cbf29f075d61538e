// The section of the settings that shows the player's account and links it to a sign-in provider, such as Google. A
// linked account can be used on several devices. A link cannot be removed.
#include "ui/settings/AccountSection.h"

#include "engine/Window.h"
#include "engine/device/Language.h"
#include "framework/Settings.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "services/account/Account.h"
#include "services/account/Messages.h"
#include "ui/settings/AccountChange.h"

COMPONENT(AccountSection);

namespace {
IAuthenticatorService& Authenticator() { return *Game().GetService<IAuthenticatorService>(); }

bool IsLinkedTo(AuthProvider provider) { return Account::IsSignedIn() && Account::GetUser()->HasLinked(provider); }

std::string GetLinkButtonText(AuthProvider provider) {
    constexpr const char *linkedTerm = "Unlink_Account", *linkTerm = "Link_Account";  // "Linked" and "Link account"
    return Tr(IsLinkedTo(provider) ? linkedTerm : linkTerm);
}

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
}  // namespace

void AccountSection::OnWake() {
    Listen(On::LanguageChanged, &AccountSection::Refresh);
    // All messages after which the account or its providers may be different.
    SubscribeToAccountMessages<SignedInMessage, SignedOutMessage, AuthProviderLinkedMessage,
                               AuthProviderUnlinkedMessage, ReadedSaveVersionMessage, ReadedUserMetadataMessage,
                               UpdatedUserMetadataMessage>(Owner(), [this] { Refresh(); });
}

void AccountSection::OnEnable() {
    Authenticator().SignIn();  // tries again in the background if the game has started without a connection
    Refresh();
    if (Account::ClearLostAccountMessage()) ShowNotice("Account_Lost");
}

void AccountSection::Refresh() {
    ShowLinkButtons();
    ShowAccountId();
}

// Shows the buttons of the sign-in providers for this platform. Facebook is available on all platforms.
void AccountSection::ShowLinkButtons() {
    const std::string platform = GetSetting("Platform");
    GoogleButton().SetActive(platform == "Android");
    AppleButton().SetActive(platform == "iOS" && Authenticator().Supports(AuthProvider::Apple));
    GoogleButtonText().SetText(GetLinkButtonText(AuthProvider::Google));
    FacebookButtonText().SetText(GetLinkButtonText(AuthProvider::Facebook));
    AppleButtonText().SetText(GetLinkButtonText(AuthProvider::Apple));
}

void AccountSection::ShowAccountId() {
    ShortenedId().SetText("ID " + ShortenId(GetAccountIdInLowerCase()));
    ShortenedId().Owner().SetActive(Account::IsSignedIn());
    CopyButton().SetActive(Account::IsSignedIn());
}

void AccountSection::LinkToProvider(AuthProvider provider) {
    const bool canLink = !IsLinkedTo(provider);  // otherwise, the button only shows that the account is linked
    if (canLink) AccountChange::LinkProvider(provider);
}

void AccountSection::CopyId() {
    if (!Account::IsSignedIn()) return;
    Window::CopyToClipboard(GetAccountIdInLowerCase());
    ShowNotice("Copy ID to clipboard");
}

void AccountSection::OfferToSignOut() {
    GetPanel<UIConfirm>().Ask(GreenYesButton, "Confirm", "Sign_Out_Question", AccountChange::SignOut);
}
