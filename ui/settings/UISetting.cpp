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
    constexpr const char* giftCodeSwitch = "enable_giftcode_android";  // for all platforms, despite its name
    // Only the value 1 shows the button; 0 or 2, for example, hides it.
    const bool areGiftCodesEnabled = Save::RemoteConfig.GetNumber(giftCodeSwitch) == 1;
    txtLanguage->SetText(Base::GetNativeLanguageName(Language::GetCurrent()));
    btnGiftCode->SetActive(areGiftCodesEnabled);
    // Community holds references to the panel's own objects, so these calls change the panel
    // directly. With a reward of 50, the text becomes "+50", and both the badge and the dot stay
    // visible until HasJoined is true.
    for (const Community& community : {GetDiscord(), GetFacebook()}) {
        community.DiamondsText.SetText("+" + std::to_string(community.Diamonds));
        community.RewardBadge.SetActive(!community.HasJoined);
        community.Dot.SetActive(!community.HasJoined);
    }
}

UISetting::Community UISetting::GetDiscord() {
    // HasJoined is a copy made at this moment, so a Community must be fetched again after the flag
    // changes, as Refresh() does.
    return {.Diamonds = Tuning().JoinDiscord,
            .HasJoined = Save::General.JoinDiscord,
            .DiamondsText = *tmpDiscord,
            .RewardBadge = *joinDiscordReward,
            .Dot = *joinDiscordNoti};
}

UISetting::Community UISetting::GetFacebook() {
    return {.Diamonds = Tuning().JoinFacebook,
            .HasJoined = Save::General.JoinFacebook,
            .DiamondsText = *tmpFacebook,
            .RewardBadge = *joinFacebookReward,
            .Dot = *joinFacebookNoti};
}

// The label needs no update here, because Refresh() listens to On::LanguageChanged.
void UISetting::ChangeLanguage() { OpenPanel("UILanguage"); }

void UISetting::GiftCode() { OpenPanel("UIGiftCode"); }

void UISetting::Rate() {
    RateManager::OpenStoreReview();
    ShowNotice("Rate/NoStore");  // no store contains the game yet; the notice thanks the player and says this
}

void UISetting::JoinDiscord() {
    OpenPage("DiscordPage");
    OpenPage("DiscordShortPage");  // a second invitation, which is usually not configured
    // Read before the flag is set, otherwise no visit would count as the first. The flag must in
    // turn be set before GrantReward(), whose Refresh() hides the badge according to it.
    const bool isFirstVisit = !Save::General.JoinDiscord;
    Save::General.JoinDiscord = true;
    if (isFirstVisit) GrantReward(GetDiscord());
}

void UISetting::JoinFacebook() {
    OpenPage("FacebookPage");
    const bool isFirstVisit = !Save::General.JoinFacebook;
    Save::General.JoinFacebook = true;
    if (isFirstVisit) GrantReward(GetFacebook());
}

void UISetting::OpenPage(const std::string& urlKey) {
    // A key with an empty value opens nothing, which lets JoinDiscord() try both invitations
    // without checking them.
    if (!GetSetting(urlKey).empty()) Window::OpenWebPage(GetSetting(urlKey));
}

void UISetting::GrantReward(const Community& community) {
    const CurrencyData reward{CurrencyType::Diamond, uint64_t(community.Diamonds)};
    // The diamonds are granted whether or not a counter is visible; the counter below only
    // animates the gain.
    Utils::Loot({reward});
    Save::MarkRecordsChanged();
    if (auto* counter = CurrencyBar::FindVisibleCounter(reward.Type))
        counter->AnimateGain(reward.Value, community.RewardBadge.WorldPosition());
    // Comes last, so that the animation takes its start position from the badge while it is still
    // shown.
    Refresh();
}

COMPONENT(UISetting, UIBackableView);
