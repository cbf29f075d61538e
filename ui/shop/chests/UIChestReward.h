#pragma once
#include "panels/rewards/UIRewardItem.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// The content of a chest: the card and name of a piece of equipment, a hero or a key.
class UIChestReward : public Component {
public:
    Object *objContent = nullptr, *objDesc = nullptr, *objNew = nullptr;
    UIEquipmentItem* equipment = nullptr;
    UIRewardItemHero* hero = nullptr;
    UIRewardItemCurrency* key = nullptr;
    Text *txtName = nullptr, *txtRarity = nullptr;
    FIELDS(objContent, objDesc, objNew, equipment, hero, key, txtName, txtRarity)

    // Shows a piece of equipment that the player owns.
    void Set(int shownEquipmentId);
    void SetHeroId(int heroId, bool isNew);
    // Shows the key that replaces a hero if the player already has enough copies.
    void ShowKeyReward(const LootData& keyReward);
    void ShowContent(bool isVisible) { objContent->SetActive(isVisible); }
    void ShowDesc(bool isVisible) { objDesc->SetActive(isVisible); }

private:
    // Shows one of the cards and its name, and hides the other cards.
    void ShowCard(const Object& cardToShow, const std::string& nameTranslationKey);
};
