#include "ui/menu/HintTargets.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/progression/UIHero.h"
#include "ui/progression/gear/UIInforEquipment.h"
#include "ui/progression/gear/UIInventory.h"
#include "ui/progression/heroes/UISkin.h"

Object* HintTargets::FindTab(TabViewStatus tab) {
    return &(*std::ranges::find(GetPanel<UIFixMenu>().tabItems, tab, &UITabItem::status))->Owner();
}

Object* HintTargets::FindPlayButton() { return GetPanel<UIMainMenu>().btns->Find("btnStart"); }

Object* HintTargets::FindChestCard(ChestType type) {
    return GetPanel<UIShop>().chests->Find(type == ChestType::Silver ? "silver" : "royal");
}
Object* HintTargets::FindRoyalChestKeyButton() { return FindChestCard(ChestType::Royal)->Find("objKey"); }

Object* HintTargets::FindBestUnequippedItem() {
    UIInventory& inventory = *GetPanel<UIHero>().equipment->FindComponentInChildren<UIInventory>();
    if (inventory.Data().empty()) return nullptr;
    for (UIEquipmentItem* card : inventory.Owner().FindComponentsInChildren<UIEquipmentItem>())
        if (card->IsActive() && card->GetEquipmentId() == inventory.Data().front().front()) return &card->Owner();
    return nullptr;
}

Object* HintTargets::FindEquipButton() { return GetPanel<UIInforEquipment>().objEquip; }
Object* HintTargets::FindEquipmentSlots() { return GetPanel<UIHero>().equipment->Find("hero"); }

Object* HintTargets::FindHeroesTab() {
    return &(*std::ranges::find(GetPanel<UIHero>().tabItems, TabHeroStatus::Skin, &UITabHero::status))->Owner();
}

Object* HintTargets::FindHeroUpgradeButton() {
    UISkin& heroes = *GetPanel<UIHero>().skin->GetComponent<UISkin>();
    if (heroes.btnMax->IsSelfActive()) return heroes.btnMax;
    return heroes.btnUpgrade->IsSelfActive() ? heroes.btnUpgrade : heroes.btnUpgradeCoin;
}

Object* HintTargets::FindDuelButton() {
    return UISceneLoader::S().FindOrCreatePanel("UITournament")->Owner().Find("singleBattleButton");
}
