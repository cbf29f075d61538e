#include "ui/shop/chests/UIChestReward.h"

#include "panels/rewards/RarityName.h"

void UIChestReward::Set(int id) {
    const EquipmentSave& piece = Save::Equipment.Dictionary.at(id);
    Show(*equipment, piece.Count == 1, "Equipment_Name/" + std::to_string(piece.Index));
    equipment->Set(piece);
    txtRarity->Owner().SetActive(true);
    txtRarity->SetText(RarityName(piece.Rarity));
}

void UIChestReward::SetHeroId(int id, bool isNew) {
    Show(*hero, isNew, "Hero_Name/" + std::to_string(id));
    hero->Set({LootType::Hero, id});
}

void UIChestReward::SetKey(const LootData& reward) {
    Show(*key, false, "Super key");
    key->Set(reward);
    txtRarity->Owner().SetActive(true);
    txtRarity->SetTerm("Enough copies");
}

void UIChestReward::Show(const Component& card, bool isNew, const std::string& name) {
    for (const Component* each : std::initializer_list<const Component*>{equipment, hero, key})
        each->Owner().SetActive(each == &card);
    objNew->SetActive(isNew);
    txtName->SetTerm(name);
    txtRarity->Owner().SetActive(false);
}

COMPONENT(UIChestReward)
