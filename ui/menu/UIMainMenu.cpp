// The Battle tab. It has a page for each zone of the campaign, and the player selects a zone by scrolling to its page.
// The page number is the ID of the zone. Behind the last zone, `ComingSoonPage` announces more zones. ZoneView.cpp
// shows the selected zone.
#include "ui/menu/UIMainMenu.h"

#include "engine/App.h"
#include "engine/screen/Image.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "framework/GameManager.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIBaseButtonMainMenu.h"
#include "ui/menu/UIUnlock.h"

namespace {
constexpr float NoAnimation = 0;  // duration

constexpr int LastZone = Constant::MaxZone - 1;
}  // namespace

void UIMainMenu::OnWake() {
    Listen(On::LanguageChanged, &UIMainMenu::SelectVisiblePage);  // shows its texts in the new language
    Listen(On::SetSkin, &UIMainMenu::ShowHero);
}

void UIMainMenu::Show() {
    if (viewPort->Children().empty())
        for (int page = 0; page <= ComingSoonPage; page++) Pool::Spawn(*landmark, *viewPort);
    ShowHero(Save::Hero.SelectedHero());
    ShowPriceOfRun();
    UIBackableView::Show();
    for (auto* button : content->FindComponentsInChildren<UIBaseButtonMainMenu>()) button->CheckShowButton();
    SelectLastPlayableZone(NoAnimation);
    // At first, the button does not lead from the last zone to the page that announces more zones.
    if (selectedPage == LastZone) nextButton->SetActive(false);
    AnimateNewlyUnlockedZone();
}

void UIMainMenu::ShowPriceOfRun() {
    amountEnergyCostTxt->SetText("-" + std::to_string(Tuning().EnergySystem_EnergyPerPlay));
}

// If the player has just completed the previous zone, scrolls from there to the selected zone.
void UIMainMenu::AnimateNewlyUnlockedZone() {
    const bool hasJustUnlockedZone = GameManager::JustWonZone == selectedPage - 1;
    const bool willPanelCoverAnimation = UIUnlock::HasNewZoneToAnnounce();
    if (hasJustUnlockedZone && !willPanelCoverAnimation) Run(ScrollToNewZone());
}

Routine UIMainMenu::ScrollToNewZone() {
    constexpr double delay = .4;           // seconds
    constexpr float scrollDuration = .8f;  // seconds
    magneticScroll->ShowPage(selectedPage - 1, NoAnimation);
    co_await Seconds(delay);
    magneticScroll->ShowPage(selectedPage, scrollDuration);
}

void UIMainMenu::SelectLastPlayableZone(float animationDuration) {
    SelectPage(std::min(Save::User.GetNextZone(), LastZone), animationDuration);
}

void UIMainMenu::SelectPage(int page, float animationDuration) {
    selectedPage = std::clamp(page, 0, ComingSoonPage);
    const bool isComingSoon = selectedPage == ComingSoonPage;
    CreatePlacesInSight();
    magneticScroll->ShowPage(selectedPage, animationDuration);
    prevButton->SetActive(selectedPage > 0);
    nextButton->SetActive(!isComingSoon);
    levels->SetActive(!isComingSoon);
    boss->Owner().SetActive(!isComingSoon);
    ShowPlayButtonOrUnlockHint();
    if (isComingSoon) txtName->SetText(Tr("Coming_Soon"));
    else ShowZone(Base::Zone[selectedPage], animationDuration);
}

// Shows the Play button if the selected zone is unlocked, or otherwise which zone the player has to complete first.
void UIMainMenu::ShowPlayButtonOrUnlockHint() {
    const bool isZone = selectedPage != ComingSoonPage;
    const bool isUnlocked = selectedPage <= Save::User.GetNextZone();
    const int numberOfPreviousZone = selectedPage;  // the displayed numbers start with 1, the indices with 0
    PlayButton().SetActive(isZone && isUnlocked);
    UnlockHint().Owner().SetActive(isZone && !isUnlocked);
    UnlockHint().SetText(Tr("Complete Zone To Unlock") + " " + std::to_string(numberOfPreviousZone));
}

void UIMainMenu::Play() {
    const CurrencyData price{CurrencyType::Energy, Tuning().EnergySystem_EnergyPerPlay};
    if (Save::Zone.HasCompletedAnyLevel()) GetMenuScene()->OfferToContinueRun();
    else if (Save::User.HasCurrency(price)) GetMenuScene()->StartRun(selectedPage, price);
    else OpenPanel(UISceneLoader::EnergyPopupShopUI);
}

bool UIMainMenu::AndroidBackClick() {
    GetPanel<UIConfirm>().Ask(GreenYesButton, "Are_You_Sure_Title", "Close_Game_Confirm", [] { App::Quit(); });
    return false;  // the tab stays open
}

COMPONENT(UIMainMenu, UIBackableView);
