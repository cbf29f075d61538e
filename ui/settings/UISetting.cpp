// The settings panel: language, gift codes and community pages. Players receive diamonds for their first visit to the
// page of a community.
#include "ui/settings/UISetting.h"

#include "content/Settings.h"
#include "engine/Window.h"
#include "framework/Settings.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/CurrencyBar.h"
#include "save/Loot.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "services/device/RateManager.h"

void UISetting::Show() {
    Refresh();
    UIBackableView::Show();
}

void UISetting::Refresh() {
    const bool areGiftCodesEnabled = Save::RemoteConfig.GetNumber("enable_giftcode_android") == 1;  // on all platforms
    txtLanguage->SetText(Base::GetNativeLanguageName(Language::GetCurrent()));
    btnGiftCode->SetActive(areGiftCodesEnabled);
    for (const Community& community : {GetDiscord(), GetFacebook()}) {
        community.DiamondsText.SetText("+" + std::to_string(community.Diamonds));
        community.RewardBadge.SetActive(!community.HasJoined);
        community.Dot.SetActive(!community.HasJoined);
    }
}

UISetting::Community UISetting::GetDiscord() const {
    return {Tuning().JoinDiscord, Save::General.JoinDiscord, *tmpDiscord, *joinDiscordReward, *joinDiscordNoti};
}

UISetting::Community UISetting::GetFacebook() const {
    return {Tuning().JoinFacebook, Save::General.JoinFacebook, *tmpFacebook, *joinFacebookReward, *joinFacebookNoti};
}

void UISetting::ChangeLanguage() { OpenPanel("UILanguage"); }

void UISetting::GiftCode() { OpenPanel("UIGiftCode"); }

void UISetting::Rate() {
    RateManager::OpenStoreReview();
    ShowNotice("Rate/NoStore");  // OpenStoreReview() has no effect before the game is in stores
}

void UISetting::JoinDiscord() {
    OpenPage("DiscordPage");
    OpenPage("DiscordShortPage");  // a second invitation, which is usually not configured
    GrantRewardOnce(GetDiscord());
}

void UISetting::JoinFacebook() {
    OpenPage("FacebookPage");
    GrantRewardOnce(GetFacebook());
}

void UISetting::OpenPage(const std::string& urlKey) {
    if (!GetSetting(urlKey).empty()) Window::OpenWebPage(GetSetting(urlKey));
}

void UISetting::GrantRewardOnce(const Community& community) {
    if (community.HasJoined) return;
    community.HasJoined = true;
    const CurrencyData reward{CurrencyType::Diamond, uint64_t(community.Diamonds)};
    Utils::Loot({reward});
    Save::MarkRecordsChanged();
    if (auto* counter = CurrencyBar::FindVisibleCounter(reward.Type))
        counter->AnimateGain(reward.Value, community.RewardBadge.WorldPosition());
    Refresh();
}

COMPONENT(UISetting, UIBackableView);
