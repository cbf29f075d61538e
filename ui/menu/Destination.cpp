#include "ui/menu/Destination.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/menu/HintTargets.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/progression/UIHero.h"
#include "ui/tutorial/HandTutorial.h"

namespace {
void ShowHandAt(Object* target) {
    constexpr float seconds = 5;
    HandTutorial::PointAt(*target, seconds);
}

// Opens the Battle tab and selects the next zone. The tab may already be open and show another zone.
void GoToNextZone() {
    GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Battle);
    GetPanel<UIMainMenu>().SelectLastPlayableZone();
}

void GoToChest(ChestType type) {
    GetPanel<UIFixMenu>().GoToShop(ShopStatus::Chest);
    ShowHandAt(HintTargets::FindChestCard(type)->Find("pay"));
}
}  // namespace

void OpenDestination(Destination destination) {
    UIFixMenu& menu = GetPanel<UIFixMenu>();
    switch (destination) {
        case Destination::None:
        case Destination::PreviousScreen:
        case Destination::CurrentTab:
        case Destination::Main:
            break;
        case Destination::Artifacts:
            OpenPanel("UIArtifact");
            break;
        case Destination::Battle:
            GoToNextZone();
            break;
        case Destination::Play:
            GoToNextZone();
            ShowHandAt(HintTargets::FindPlayButton());
            break;
        case Destination::Hero:
            menu.ChangeStatus(TabViewStatus::Hero);
            break;
        case Destination::HeroUpgrade:
            menu.ChangeStatus(TabViewStatus::Hero);
            GetPanel<UIHero>().ChangeStatus(TabHeroStatus::Skin);
            ShowHandAt(HintTargets::FindHeroUpgradeButton());
            break;
        case Destination::Shop:
            menu.ChangeStatus(TabViewStatus::Shop);
            break;
        case Destination::Chests:
            menu.GoToShop(ShopStatus::Chest);
            break;
        case Destination::SilverChest:
            GoToChest(ChestType::Silver);
            break;
        case Destination::RoyalChest:
            GoToChest(ChestType::Royal);
            break;
        case Destination::Banner:
            menu.GoToShop(ShopStatus::BannerS);
            break;
        case Destination::Arena:
            menu.ChangeStatus(TabViewStatus::Arena);
            break;
        case Destination::Events:
            menu.ChangeStatus(TabViewStatus::Event);
            break;
    }
}
