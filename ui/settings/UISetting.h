#pragma once
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// Sound, language, where players meet, and who the player is.
class UISetting : public UIBackableView {
public:
    Text *txtLanguage = nullptr, *tmpId = nullptr;
    Text *tmpDiscord = nullptr, *tmpFacebook = nullptr;                  // how many diamonds joining brings
    Object *joinDiscordReward = nullptr, *joinFacebookReward = nullptr;  // seen until they are taken
    FIELDS_AFTER(UIBackableView, txtLanguage, tmpId, tmpDiscord, tmpFacebook, joinDiscordReward, joinFacebookReward)
    ACTIONS(ChangeLanguage, CopyId, JoinDiscord, JoinFacebook, OpenPage)

    void Show() override;
    void ChangeLanguage();
    void CopyId();
    void JoinDiscord();
    void JoinFacebook();
    // A page that is named in assets/settings.txt.
    void OpenPage(const std::string& setting);

protected:
    void OnWake() override { Listen(On::LanguageChanged, &UISetting::Refresh); }

private:
    void Refresh();
    // Pays once, whatever the player does on the page.
    void Pay(bool& joined, int diamonds);
};
