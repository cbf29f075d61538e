#include "ui/shop/chests/UIChestReward.h"

#include "panels/rewards/RarityName.h"

void UIChestReward::Set(int id) {
    const EquipmentSave& piece = Save::Equipment.Dictionary.at(id);
    hero->Owner().SetActive(false);
    equipment->Owner().SetActive(true);
    equipment->Set(piece);
    objNew->SetActive(piece.Count == 1);
    txtName->Set(Tr("Equipment_Name/" + std::to_string(piece.Index)));
    txtRarity->Owner().SetActive(true);
    txtRarity->Set(RarityName(piece.Rarity));
}

void UIChestReward::SetHeroId(int id) {
    equipment->Owner().SetActive(false);
    hero->Owner().SetActive(true);
    hero->Set({LootType::Hero, id});
    objNew->SetActive(true);
    txtName->Set(Tr("Hero_Name/" + std::to_string(id)));
    txtRarity->Owner().SetActive(false);
}

COMPONENT(UIChestReward)
