#include "ui/settings/UISetting.h"

#include "content/battle/Settings.h"
#include "engine/Window.h"
#include "framework/Settings.h"
#include "panels/Rewards.h"
#include "panels/Tell.h"
#include "panels/UISceneLoader.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "services/account/Account.h"

void UISetting::Show() {
    Refresh();
    UIBackableView::Show();
}

void UISetting::Refresh() {
    txtLanguage->Set(Base::Language[Language::Current()].Language);
    std::string id = Account::Id();
    if (!id.empty()) tmpId->Set("ID " + id.substr(0, 6) + "..." + id.substr(id.size() - 6));
    tmpDiscord->Set("+" + std::to_string(Tuning().JoinDiscord));
    tmpFacebook->Set("+" + std::to_string(Tuning().JoinFacebook));
    joinDiscordReward->SetActive(!Save::General.JoinDiscord);
    joinFacebookReward->SetActive(!Save::General.JoinFacebook);
}

void UISetting::ChangeLanguage() { UISceneLoader::S().LoadUI("UILanguage"); }

void UISetting::CopyId() {
    Window::Copy(Account::Id());
    Tell("Copy ID to clipboard");
}

void UISetting::JoinDiscord() {
    OpenPage("DiscordPage");
    Pay(Save::General.JoinDiscord, Tuning().JoinDiscord);
}

void UISetting::JoinFacebook() {
    OpenPage("FacebookPage");
    Pay(Save::General.JoinFacebook, Tuning().JoinFacebook);
}

void UISetting::OpenPage(const std::string& setting) { Window::OpenPage(Setting(setting)); }

void UISetting::Pay(bool& joined, int diamonds) {
    if (std::exchange(joined, true)) return;
    Save::General.Save();
    Rewards::Give({{CurrencyType::Diamond, uint64_t(diamonds)}}, "");
    Refresh();
}

COMPONENT(UISetting, UIBackableView)
