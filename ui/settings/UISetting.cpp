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
    txtLanguage->SetText(Base::GetNativeLanguageName(Language::GetCurrent()));
    const bool areGiftCodesEnabled = Save::RemoteConfig.GetNumber("enable_giftcode_android") == 1;
    btnGiftCode->SetActive(areGiftCodesEnabled);
    tmpDiscord->SetText("+" + std::to_string(Tuning().JoinDiscord));
    tmpFacebook->SetText("+" + std::to_string(Tuning().JoinFacebook));
    for (Object* discordHint : {joinDiscordReward, joinDiscordNoti}) discordHint->SetActive(!Save::General.JoinDiscord);
    for (Object* facebookHint : {joinFacebookReward, joinFacebookNoti})
        facebookHint->SetActive(!Save::General.JoinFacebook);
}

void UISetting::ChangeLanguage() { UISceneLoader::S().LoadUI("UILanguage"); }

void UISetting::GiftCode() { UISceneLoader::S().LoadUI("UIGiftCode"); }

void UISetting::Rate() {
    RateManager::OpenStoreReview();
    ShowToast("Rate/NoStore");
}

void UISetting::JoinDiscord() {
    OpenPage("DiscordPage");
    OpenPage("DiscordShortPage");
    GrantJoinReward(Save::General.JoinDiscord, Tuning().JoinDiscord, *joinDiscordReward);
}

void UISetting::JoinFacebook() {
    OpenPage("FacebookPage");
    GrantJoinReward(Save::General.JoinFacebook, Tuning().JoinFacebook, *joinFacebookReward);
}

void UISetting::OpenPage(const std::string& urlKey) {
    if (!GetSetting(urlKey).empty()) Window::OpenWebPage(GetSetting(urlKey));
}

void UISetting::GrantJoinReward(bool& hasJoined, int diamonds, const Object& badge) {
    if (hasJoined) return;
    hasJoined = true;
    Save::MarkRecordsChanged();
    const CurrencyData reward{CurrencyType::Diamond, uint64_t(diamonds)};
    Utils::Loot({reward}, "");
    if (auto* counter = CurrencyBar::FindVisibleCounter(reward.Type))
        counter->AnimateGain(reward.Value, badge.WorldPosition());
    Refresh();
}

COMPONENT(UISetting, UIBackableView);
