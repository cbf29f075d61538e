// The panel that opens chests. The player already owns their content. There are three ways to use the panel:
// - ShowChestWithEquipment() shows a closed chest, which opens when the player taps it.
// - OpenChestWithReward() opens a chest at once.
// - OpenChests() opens several chests, one after the other, see OpeningSeveralChests.cpp.
//
// All of them first call ShowClosedChest(), and then put a piece of gear, a key or a hero into the chest. This prize
// determines the animation that Open() plays, see OpeningChest.cpp.
#include "ui/shop/chests/UIChest.h"

#include "content/Constant.h"
#include "framework/Events.h"

void UIChest::OnWake() { ChestFigure().EventReached.Connect(*this, &UIChest::OnEvent); }

void UIChest::ShowClosedChest(ChestType type) {
    chestType = type;
    isNextChestRequested = false;
    openingAnimation.Kill();
    HideEffects();
    HideReward();
    objContinue->SetActive(false);
    objOpen->SetActive(true);
    if (!IsActive()) Show();
    ResetChestFigure();
}

void UIChest::HideReward() {
    reward->ShowContent(false);
    reward->ShowDesc(false);
}

void UIChest::ResetChestFigure() {
    ChestFigure().SetSkin(Constant::ChestToSkin.at(chestType));
    ChestFigure().TimeScale = 1;
    ChestFigure().PlayLooping("Idle");
}

void UIChest::ShowChestWithEquipment(ChestType type, const EquipmentSave& equipment) {
    ShowClosedChest(type);
    AddEquipment(equipment);
}

void UIChest::OpenChestWithReward(ChestType type, const LootData& drawnReward, bool isNewHero) {
    ShowClosedChest(type);
    AddReward(drawnReward, isNewHero);
    Open();
}

// Players who already have enough copies of a hero get a key instead.
void UIChest::AddReward(const LootData& drawnReward, bool isNewHero) {
    const auto* piece = std::get_if<EquipmentDataSuper>(&drawnReward.Data);
    if (piece) AddEquipment(Save::Equipment.Pieces().at(piece->IdInSave));
    else if (drawnReward.Type == LootType::Hero) AddHero(int(drawnReward.GetIdOrAmount()), isNewHero);
    else AddKey(drawnReward);
}

void UIChest::AddEquipment(const EquipmentSave& equipment) {
    prize = {.Rarity = equipment.Rarity};
    reward->Set(equipment.Id);
}

void UIChest::AddKey(const LootData& keyReward) {
    prize = {.Rarity = RarityEquipment::Epic};  // a key has no rarity; its chest shines like one with an epic piece
    reward->ShowKeyReward(keyReward);
}

void UIChest::AddHero(int heroId, bool isNew) {
    prize = {.Rarity = RarityEquipment::Legendary, .HeroId = heroId, .IsNewHero = isNew};
    reward->SetHeroId(heroId, isNew);
    AnnounceStartOfHeroReveal();
}

void UIChest::Continue() {
    if (batch.IsRunning()) isNextChestRequested = true;
    else Hide();
}

bool UIChest::AndroidBackClick() {
    if (IsDone()) Continue();
    return !IsActive();
}

COMPONENT(UIChest, UIBackableView);
