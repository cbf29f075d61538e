#pragma once
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// Sound, language, gift codes and where players meet. The account and the cloud copy have sections of their own in it.
class UISetting : public UIBackableView {
public:
    Text* txtLanguage = nullptr;
    Object* btnGiftCode = nullptr;
    Text *tmpDiscord = nullptr, *tmpFacebook = nullptr;                  // how many diamonds joining brings
    Object *joinDiscordReward = nullptr, *joinFacebookReward = nullptr;  // seen until they are taken
    Object *joinDiscordNoti = nullptr, *joinFacebookNoti = nullptr;
    FIELDS_AFTER(UIBackableView, txtLanguage, btnGiftCode, tmpDiscord, tmpFacebook, joinDiscordReward,
                 joinFacebookReward, joinDiscordNoti, joinFacebookNoti)
    ACTIONS(ChangeLanguage, GiftCode, Rate, JoinDiscord, JoinFacebook, OpenPage)

    void Show() override;
    void ChangeLanguage();
    void GiftCode();
    void Rate();
    void JoinDiscord();
    void JoinFacebook();
    // A page that is named in assets/settings.txt.
    void OpenPage(const std::string& setting);

protected:
    void OnWake() override { Listen(On::LanguageChanged, &UISetting::Refresh); }

private:
    void Refresh();
    // Pays once, whatever the player does on the page. The diamonds fly from their badge.
    void GrantJoinReward(bool& hasJoined, int diamonds, const Object& badge);
};
