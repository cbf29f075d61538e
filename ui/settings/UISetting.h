#pragma once
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// The settings for sound, language, gift codes and community pages. The account and the cloud save have their own
// sections.
class UISetting : public UIBackableView {
public:
    Text* txtLanguage = nullptr;
    Object* btnGiftCode = nullptr;
    Text *tmpDiscord = nullptr, *tmpFacebook = nullptr;  // number of diamonds for joining the community
    // Badges with the reward for joining a community. They disappear when the player has received the reward.
    Object *joinDiscordReward = nullptr, *joinFacebookReward = nullptr;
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
    // Opens the web page whose URL has the key `urlKey` in assets/settings.txt.
    void OpenPage(const std::string& urlKey);

protected:
    void OnWake() override { Listen(On::LanguageChanged, &UISetting::Refresh); }

private:
    struct Community {
        int Diamonds;  // reward for joining
        bool HasJoined;
        Text& DiamondsText;
        Object &RewardBadge, &Dot;
    };
    Community GetDiscord();
    Community GetFacebook();
    void Refresh();
    // Grants the reward for joining a community. The diamonds fly from the badge into the counter.
    void GrantReward(const Community& community);
};
