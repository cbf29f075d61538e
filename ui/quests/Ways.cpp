#include "ui/quests/Ways.h"

#include "ui/menu/MenuGameScene.h"

bool Ways::Has(DailyQuestType quest) {
    using enum DailyQuestType;
    return quest == OpenChest || quest == PlayBattle || quest == DefeatEnemy || quest == UpgradeEquipment;
}

void Ways::Go(DailyQuestType quest) {
    using enum DailyQuestType;
    if (quest == OpenChest) MenuGameScene::S()->Fix->GoToShop(ShopStatus::Chest);
    if (quest == UpgradeEquipment) MenuGameScene::S()->Fix->ChangeStatus(TabViewStatus::Hero);
    if (quest == PlayBattle || quest == DefeatEnemy) MenuGameScene::S()->Fix->ChangeStatus(TabViewStatus::Battle);
}

void Ways::Go(QuestType quest) {
    using enum QuestType;
    if (quest == BuySilverChest || quest == BuyGoldenChest) MenuGameScene::S()->Fix->GoToShop(ShopStatus::Chest);
    if (quest == UpgradeEquipment || quest == UpgradeHero) MenuGameScene::S()->Fix->ChangeStatus(TabViewStatus::Hero);
    if (quest == UpgradeHero) MenuGameScene::S()->Hero->ChangeStatus(TabHeroStatus::Skin);
}
