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
        case Destination::ClosePanel:
        case Destination::Main:
            return;
        case Destination::Artifacts:
            return UISceneLoader::S().LoadUI("UIArtifact");
        case Destination::Battle:
            return GoToNextZone();
        case Destination::Play:
            GoToNextZone();
            return ShowHandAt(HintTargets::FindPlayButton());
        case Destination::Hero:
            return menu.ChangeStatus(TabViewStatus::Hero);
        case Destination::HeroUpgrade:
            menu.ChangeStatus(TabViewStatus::Hero);
            GetPanel<UIHero>().ChangeStatus(TabHeroStatus::Skin);
            return ShowHandAt(HintTargets::FindHeroUpgradeButton());
        case Destination::Shop:
            return menu.ChangeStatus(TabViewStatus::Shop);
        case Destination::Chests:
            return menu.GoToShop(ShopStatus::Chest);
        case Destination::SilverChest:
            return GoToChest(ChestType::Silver);
        case Destination::RoyalChest:
            return GoToChest(ChestType::Royal);
        case Destination::Banner:
            return menu.GoToShop(ShopStatus::BannerS);
        case Destination::Arena:
            return menu.ChangeStatus(TabViewStatus::Arena);
        case Destination::Events:
            return menu.ChangeStatus(TabViewStatus::Event);
    }
}
