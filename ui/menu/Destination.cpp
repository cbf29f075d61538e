// Opens the screens of the menu to which missions, hints and advice lead.
#include "ui/menu/Destination.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/menu/HintTargets.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/progression/UIHero.h"
#include "ui/tutorial/HandTutorial.h"

namespace {
MenuScreen screenAfterBattle = MenuScreen::None;

void ShowHandAt(Object* target) {
    constexpr float timeout = 5;  // seconds
    if (target) HandTutorial::PointAt(*target, timeout);
}

// Opens the Battle tab and selects the next zone. The tab may already be open and show another zone.
void GoToNextZone() {
    GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Battle);
    GetPanel<UIMainMenu>().SelectLastPlayableZone();
}

void GoToChest(ChestType type) {
    GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Shop);
    Object* chestCard = HintTargets::FindChestCard(type);
    if (!chestCard) return;
    GetPanel<UIShop>().ScrollTo(*chestCard);  // leaves space for the hand, which is below the button
    ShowHandAt(chestCard->Find("pay"));
}
}  // namespace

void OpenMenuScreen(MenuScreen screen) {
    UIFixMenu& menu = GetPanel<UIFixMenu>();
    switch (screen) {
        case MenuScreen::None:
        case MenuScreen::PreviousScreen:
        case MenuScreen::CurrentTab:
        case MenuScreen::Main:
            break;  // these are already open, or the caller opens them, see EventDestinations.cpp
        case MenuScreen::Artifacts:
            OpenPanel("UIArtifact");
            break;
        case MenuScreen::Battle:
            GoToNextZone();
            break;
        case MenuScreen::Play:
            GoToNextZone();
            ShowHandAt(HintTargets::FindPlayButton());
            break;
        case MenuScreen::Hero:
            menu.OpenTab(TabViewStatus::Hero);
            break;
        case MenuScreen::HeroUpgrade:
            menu.OpenTab(TabViewStatus::Hero);
            GetPanel<UIHero>().OpenTab(TabHeroStatus::Skin);
            ShowHandAt(HintTargets::FindHeroUpgradeButton());
            break;
        case MenuScreen::Shop:
            menu.OpenTab(TabViewStatus::Shop);
            break;
        case MenuScreen::Chests:
            menu.GoToShop(ShopStatus::Chest);
            break;
        case MenuScreen::SilverChest:
            GoToChest(ChestType::Silver);
            break;
        case MenuScreen::RoyalChest:
            GoToChest(ChestType::Royal);
            break;
        case MenuScreen::Banner:
            menu.GoToShop(ShopStatus::BannerS);
            break;
        case MenuScreen::Arena:
            menu.OpenTab(TabViewStatus::Arena);
            break;
        case MenuScreen::Events:
            menu.OpenTab(TabViewStatus::Event);
            break;
    }
}

void SetScreenAfterBattle(MenuScreen screen) { screenAfterBattle = screen; }
bool HasScreenAfterBattle() { return screenAfterBattle != MenuScreen::None; }
void OpenScreenAfterBattle() { OpenMenuScreen(std::exchange(screenAfterBattle, MenuScreen::None)); }
