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
    void Set(int equipmentId);
    void SetHeroId(int heroId, bool isNew);
    // What comes in the place of a hero of whom he needs no more copies.
    void SetKey(const LootData& reward);
    void ShowContent(bool visible) { objContent->SetActive(visible); }
    void ShowDesc(bool visible) { objDesc->SetActive(visible); }

private:
    void ShowCard(const Component& card, bool isNew, const std::string& name);
};
