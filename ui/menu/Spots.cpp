#include "ui/menu/Spots.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/progression/UIHero.h"
#include "ui/progression/gear/UIInforEquipment.h"
#include "ui/progression/gear/UIInventory.h"
#include "ui/progression/heroes/UISkin.h"

Object* Spots::Tab(TabViewStatus status) {
    return &(*std::ranges::find(Panel<UIFixMenu>().tabItems, status, &UITabItem::status))->Owner();
}

Object* Spots::PlayButton() { return Panel<UIMainMenu>().btns->Find("btnStart"); }

Object* Spots::Chest(ChestType type) {
    return Panel<UIShop>().chests->Find(type == ChestType::Silver ? "silver" : "royal");
}
Object* Spots::RoyalKey() { return Chest(ChestType::Royal)->Find("objKey"); }

Object* Spots::FirstInBag() {
    UIInventory& bag = *Panel<UIHero>().equipment->FindInChildren<UIInventory>();
    if (bag.Data().empty()) return nullptr;
    for (UIEquipmentItem* card : bag.Owner().FindAllInChildren<UIEquipmentItem>())
        if (card->IsActive() && card->EquipmentId() == bag.Data().front().front()) return &card->Owner();
    return nullptr;
}

Object* Spots::EquipButton() { return Panel<UIInforEquipment>().objEquip; }
Object* Spots::WornGear() { return Panel<UIHero>().equipment->Find("hero"); }

Object* Spots::HeroesTab() {
    return &(*std::ranges::find(Panel<UIHero>().tabItems, TabHeroStatus::Skin, &UITabHero::status))->Owner();
}

Object* Spots::HeroUpgradeButton() {
    UISkin& heroes = *Panel<UIHero>().skin->Get<UISkin>();
    if (heroes.btnMax->IsSelfActive()) return heroes.btnMax;
    return heroes.btnUpgrade->IsSelfActive() ? heroes.btnUpgrade : heroes.btnUpgradeCoin;
}

Object* Spots::DuelButton() { return UISceneLoader::S().Find("UITournament")->Owner().Find("singleBattleButton"); }
