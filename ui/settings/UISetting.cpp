// The settings panel: language, gift codes and community pages.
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
    constexpr const char* giftCodeSwitch = "enable_giftcode_android";  // applies to all platforms
    const bool areGiftCodesEnabled = Save::RemoteConfig.GetNumber(giftCodeSwitch) == 1;
    txtLanguage->SetText(Base::GetNativeLanguageName(Language::GetCurrent()));
    btnGiftCode->SetActive(areGiftCodesEnabled);
    ShowCommunityRewards();
}

// Shows how many diamonds the player receives for joining each community.
void UISetting::ShowCommunityRewards() {
    tmpDiscord->SetText("+" + std::to_string(Tuning().JoinDiscord));
    joinDiscordReward->SetActive(!Save::General.JoinDiscord);
    joinDiscordNoti->SetActive(!Save::General.JoinDiscord);
    tmpFacebook->SetText("+" + std::to_string(Tuning().JoinFacebook));
    joinFacebookReward->SetActive(!Save::General.JoinFacebook);
    joinFacebookNoti->SetActive(!Save::General.JoinFacebook);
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
    const bool isFirstTime = !std::exchange(Save::General.JoinDiscord, true);
    if (isFirstTime) GrantCommunityReward(Tuning().JoinDiscord, *joinDiscordReward);
}

void UISetting::JoinFacebook() {
    OpenPage("FacebookPage");
    const bool isFirstTime = !std::exchange(Save::General.JoinFacebook, true);
    if (isFirstTime) GrantCommunityReward(Tuning().JoinFacebook, *joinFacebookReward);
}

void UISetting::OpenPage(const std::string& urlKey) {
    if (!GetSetting(urlKey).empty()) Window::OpenWebPage(GetSetting(urlKey));
}

void UISetting::GrantCommunityReward(int diamonds, const Object& rewardBadge) {
    Save::MarkRecordsChanged();
    const CurrencyData reward{CurrencyType::Diamond, uint64_t(diamonds)};
    Utils::Loot({reward});
    if (auto* counter = CurrencyBar::FindVisibleCounter(reward.Type))
        counter->AnimateGain(reward.Value, rewardBadge.WorldPosition());
    Refresh();
}

COMPONENT(UISetting, UIBackableView);
