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
    btnGiftCode->SetActive(Save::RemoteConfig.GetNumber("enable_giftcode_android") == 1);
    tmpDiscord->SetText("+" + std::to_string(Tuning().JoinDiscord));
    tmpFacebook->SetText("+" + std::to_string(Tuning().JoinFacebook));
    joinDiscordReward->SetActive(!Save::General.JoinDiscord);
    joinFacebookReward->SetActive(!Save::General.JoinFacebook);
    joinDiscordNoti->SetActive(!Save::General.JoinDiscord);
    joinFacebookNoti->SetActive(!Save::General.JoinFacebook);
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
    if (std::exchange(hasJoined, true)) return;
    Save::MarkRecordsChanged();
    Utils::Loot({{CurrencyType::Diamond, uint64_t(diamonds)}}, "");
    if (auto* counter = CurrencyBar::FindVisibleCounter(CurrencyType::Diamond))
        counter->AnimateGain(uint64_t(diamonds), badge.WorldPosition());
    Refresh();
}

COMPONENT(UISetting, UIBackableView)
