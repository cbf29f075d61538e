/*
 * Prepares the card that a chest reveals: a piece of equipment, a hero or a key. Each setter
 * switches to its card through ShowCard(), then sets the mark for new content and the rarity line
 * explicitly, because both would otherwise keep their state from the previous chest.
 */
#include "ui/shop/chests/UIChestReward.h"

#include "panels/rewards/RarityName.h"

void UIChestReward::Set(int shownEquipmentId) {
    const EquipmentSave& piece = Save::Equipment.Pieces().at(shownEquipmentId);
    // The piece is already in the save at this point, so a first copy has a count of 1, not 0.
    const bool isNew = piece.Count == 1;
    ShowCard(equipment->Owner(), "Equipment_Name/" + std::to_string(piece.Index));
    equipment->Set(piece);
    objNew->SetActive(isNew);
    txtRarity->Owner().SetActive(true);
    txtRarity->SetText(GetColoredRarityName(piece.Rarity));
}

void UIChestReward::SetHeroId(int heroId, bool isNew) {
    ShowCard(hero->Owner(), "Hero_Name/" + std::to_string(heroId));
    hero->Set({LootType::Hero, heroId});
    objNew->SetActive(isNew);
    txtRarity->Owner().SetActive(false);
}

void UIChestReward::ShowKeyReward(const LootData& keyReward) {
    ShowCard(key->Owner(), "Super key");
    key->Set(keyReward);
    objNew->SetActive(false);
    txtRarity->Owner().SetActive(true);
    txtRarity->SetTerm("Enough copies");
}

void UIChestReward::ShowCard(const Object& cardToShow, const std::string& nameTranslationKey) {
    // Compares addresses, so the argument must be the owner of one of these three cards. Otherwise
    // all of them end up hidden.
    for (Object* card : {&equipment->Owner(), &hero->Owner(), &key->Owner()}) card->SetActive(card == &cardToShow);
    txtName->SetTerm(nameTranslationKey);
}

COMPONENT(UIChestReward);
