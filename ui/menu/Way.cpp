/*
 * Turns a Way value into a walk through the menu. Follow() opens a tab, a shop section or a panel,
 * and for some goals a tutorial hand then points at the button to tap. The hand always comes last,
 * after its tab or section has been opened.
 */
#include "ui/menu/Way.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/menu/Spots.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/progression/UIHero.h"
#include "ui/tutorial/HandTutorial.h"

namespace {
// The goal must exist, because it is dereferenced without a check.
void LeaveHandOn(Object* goal) {
    constexpr float seconds = 5;
    HandTutorial::PointAt(*goal, seconds);
}

// The Battle tab may be open already, and show another zone.
void GoToNextZone() {
    Panel<UIFixMenu>().ChangeStatus(TabViewStatus::Battle);
    Panel<UIMainMenu>().ShowNextZone();
}

void GoToChest(ChestType type) {
    Panel<UIFixMenu>().GoToShop(ShopStatus::Chest);
    LeaveHandOn(Spots::Chest(type)->Find("pay"));
}
}  // namespace

void Follow(Way way) {
    UIFixMenu& menu = Panel<UIFixMenu>();
    switch (way) {
        // These values have no destination, so the current tab stays as it is.
        case Way::None:
        case Way::Out:
        case Way::Main:
            return;
        case Way::Artifacts:
            return UISceneLoader::S().LoadUI("UIArtifact");
        case Way::Battle:
            return GoToNextZone();
        case Way::Play:
            GoToNextZone();
            return LeaveHandOn(Spots::PlayButton());
        case Way::Hero:
            return menu.ChangeStatus(TabViewStatus::Hero);
        case Way::HeroUpgrade:
            // The button lies two levels deep: first the Hero tab opens, then the Skin tab within
            // it, and only then is the hand placed.
            menu.ChangeStatus(TabViewStatus::Hero);
            Panel<UIHero>().ChangeStatus(TabHeroStatus::Skin);
            return LeaveHandOn(Spots::HeroUpgradeButton());
        case Way::Shop:
            return menu.ChangeStatus(TabViewStatus::Shop);
        case Way::Chests:
            return menu.GoToShop(ShopStatus::Chest);
        case Way::SilverChest:
            return GoToChest(ChestType::Silver);
        case Way::RoyalChest:
            return GoToChest(ChestType::Royal);
        case Way::Banner:
            return menu.GoToShop(ShopStatus::BannerS);
        case Way::Arena:
            return menu.ChangeStatus(TabViewStatus::Arena);
        case Way::Events:
            return menu.ChangeStatus(TabViewStatus::Event);
    }
}
