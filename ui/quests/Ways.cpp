/*
 * Maps a quest type to a tab or shop page of the menu and switches there at once. A type that
 * matches no condition changes nothing.
 */
#include "ui/quests/Ways.h"

#include "panels/SceneRoot.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/progression/UIHero.h"

void Ways::Go(DailyQuestType quest) {
    using enum DailyQuestType;
    if (quest == OpenChest) Panel<UIFixMenu>().GoToShop(ShopStatus::Chest);
    if (quest == UpgradeEquipment) Panel<UIFixMenu>().ChangeStatus(TabViewStatus::Hero);
    if (quest == PlayBattle || quest == DefeatEnemy) Panel<UIFixMenu>().ChangeStatus(TabViewStatus::Battle);
}

void Ways::Go(QuestType quest) {
    using enum QuestType;
    if (quest == PassChapter) Panel<UIFixMenu>().ChangeStatus(TabViewStatus::Battle);
    if (quest == BuySilverChest || quest == BuyGoldenChest) Panel<UIFixMenu>().GoToShop(ShopStatus::Chest);
    if (quest == UpgradeEquipment || quest == UpgradeHero) Panel<UIFixMenu>().ChangeStatus(TabViewStatus::Hero);
    // UpgradeHero matches the previous condition too: the menu changes to Hero first, then UIHero
    // to Skin.
    if (quest == UpgradeHero) Panel<UIHero>().ChangeStatus(TabHeroStatus::Skin);
}
