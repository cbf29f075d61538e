#pragma once
#include "panels/rewards/UIRewardItem.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// What comes out of a chest: the card of a piece of gear or a hero, or a key in the place of one, and its name.
class UIChestReward : public Component {
public:
    Object *objContent = nullptr, *objDesc = nullptr, *objNew = nullptr;
    UIEquipmentItem* equipment = nullptr;
    UIRewardItemHero* hero = nullptr;
    UIRewardItemCurrency* key = nullptr;
    Text *txtName = nullptr, *txtRarity = nullptr;
    FIELDS(objContent, objDesc, objNew, equipment, hero, key, txtName, txtRarity)

    // Holds the player's piece of that number.
    void Set(int id);
    void SetHeroId(int id, bool isNew);
    // What comes in the place of a hero of whom he needs no more copies.
    void SetKey(const LootData& reward);
    void ShowContent(bool isShow) { objContent->SetActive(isShow); }
    void ShowDesc(bool isShow) { objDesc->SetActive(isShow); }

private:
    void Show(const Component& card, bool isNew, const std::string& name);
};
