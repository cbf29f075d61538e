#include "ui/shop/chests/UIChestReward.h"

#include "panels/rewards/RarityName.h"

void UIChestReward::Set(int equipmentId) {
    const EquipmentSave& piece = Save::Equipment.Dictionary.at(equipmentId);
    ShowCard(*equipment, piece.Count == 1, "Equipment_Name/" + std::to_string(piece.Index));
    equipment->Set(piece);
    txtRarity->Owner().SetActive(true);
    txtRarity->SetText(GetColoredRarityName(piece.Rarity));
}

void UIChestReward::SetHeroId(int heroId, bool isNew) {
    ShowCard(*hero, isNew, "Hero_Name/" + std::to_string(heroId));
    hero->Set({LootType::Hero, heroId});
}

void UIChestReward::ShowKeyReward(const LootData& reward) {
    ShowCard(*key, false, "Super key");
    key->Set(reward);
    txtRarity->Owner().SetActive(true);
    txtRarity->SetTerm("Enough copies");
}

void UIChestReward::ShowCard(const Component& card, bool isNew, const std::string& name) {
    for (const Component* candidate : std::initializer_list<const Component*>{equipment, hero, key})
        candidate->Owner().SetActive(candidate == &card);
    objNew->SetActive(isNew);
    txtName->SetTerm(name);
    txtRarity->Owner().SetActive(false);
}

COMPONENT(UIChestReward)
