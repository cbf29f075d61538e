#pragma once
#include "engine/screen/Text.h"
#include "services/account/AuthenticatorService.h"

// The section of the settings that shows the player's account and links it to a sign-in provider.
class AccountSection : public Component {
public:
    Object *objLoginGoogle = nullptr, *objLoginApple = nullptr;
    Text *txtGoogleButton = nullptr, *txtFacebookButton = nullptr, *txtAppleButton = nullptr;
    Text* tmpId = nullptr;
    Object* tmpCopy = nullptr;
    FIELDS(objLoginGoogle, objLoginApple, txtGoogleButton, txtFacebookButton, txtAppleButton, tmpId, tmpCopy)
    ACTIONS(LoginWith, CopyId, SignOutClick)

    // Links the account to a provider. Has no effect if it is already linked.
    void LinkToProvider(AuthProvider provider);
    void LoginWith(AuthProvider provider) { LinkToProvider(provider); }
    // Copies the complete account ID to the clipboard.
    void CopyId();
    // Asks whether to sign out.
    void OfferToSignOut();
    void SignOutClick() { OfferToSignOut(); }

private:
    Object& GoogleButton() const { return *objLoginGoogle; }
    Object& AppleButton() const { return *objLoginApple; }
    Text& GoogleButtonText() const { return *txtGoogleButton; }
    Text& FacebookButtonText() const { return *txtFacebookButton; }
    Text& AppleButtonText() const { return *txtAppleButton; }
    Text& ShortenedId() const { return *tmpId; }
    Object& CopyButton() const { return *tmpCopy; }

    void OnWake() override;
    void OnEnable() override;
    void Refresh();
    void ShowLinkButtons();
    void ShowAccountId();
};
