#include "save/player/Hero.h"

#include <cmath>

#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"

HeroSave Save::Hero;

namespace {
// Whether `rarerPiece` would be stronger than `wornPiece` if the player reset the worn piece to level 0. Such a reset
// refunds the price of the upgrades.
bool IsBetterAfterLevelReset(const EquipmentSave& rarerPiece, const EquipmentSave& wornPiece) {
    const bool canResetLevel = wornPiece.Level > 0;
    if (!canResetLevel || rarerPiece.Rarity <= wornPiece.Rarity) return false;
    EquipmentSave resetPiece = wornPiece;
    resetPiece.Level = 0;
    resetPiece.UpdatePower();
    return rarerPiece.Power > resetPiece.Power;
}
}  // namespace

void HeroSave::Equip(EquipmentType slot, int equipmentId) {
    UnEquip(slot);
    Equipments[slot] = equipmentId;
    if (EquipmentSave* equipment = Save::Equipment.FindEquipment(equipmentId)) equipment->SetEquip(true);
}

std::map<EquipmentType, int> HeroSave::FindBetterEquipmentIds() const {
    std::map<EquipmentType, int> betterEquipment;
    for (auto& [equipmentId, candidate] : Save::Equipment.Dictionary) {
        if (candidate.Equiped || !candidate.FindTableRow()) continue;
        const EquipmentType slot = candidate.Type();
        const int* bestId = FindValue(betterEquipment, slot);
        const EquipmentSave* best = bestId ? Save::Equipment.FindEquipment(*bestId) : FindEquippedItem(slot);
        if (!best || candidate.Power > best->Power) betterEquipment[slot] = equipmentId;
    }
    return betterEquipment;
}

std::map<EquipmentType, int> HeroSave::FindBestUnwornEquipmentIds() const {
    HeroSave heroWithoutGear = *this;
    heroWithoutGear.Equipments.clear();
    return heroWithoutGear.FindBetterEquipmentIds();
}

bool HeroSave::ShouldSwapToRarerEquipment() const {
    for (auto& [slot, equipmentId] : FindBestUnwornEquipmentIds()) {
        const EquipmentSave& unwornPiece = Save::Equipment.Dictionary.at(equipmentId);
        const EquipmentSave* wornPiece = FindEquippedItem(slot);
        if (wornPiece && IsBetterAfterLevelReset(unwornPiece, *wornPiece)) return true;
    }
    return false;
}

void HeroSave::UnEquip(EquipmentType slot) {
    const int* wornId = FindValue(Equipments, slot);
    if (!wornId) return;
    if (EquipmentSave* wornPiece = Save::Equipment.FindEquipment(*wornId)) wornPiece->SetEquip(false);
    Equipments.erase(slot);
}

const EquipmentSave* HeroSave::FindEquippedItem(EquipmentType slot) const {
    const int* wornId = FindValue(Equipments, slot);
    return wornId ? Save::Equipment.FindEquipment(*wornId) : nullptr;
}

void HeroSave::SetSkin(int heroId) {
    Skin = heroId;
    UpdatePower();
    On::SetSkin.Post(heroId);
}

void HeroSave::SetPet(int petId) {
    Pet = petId;
    UpdatePower();
    On::SetPet.Post(petId);
}

namespace {
// The player sees levels that start at 1, but the records store levels that start at 0.
int GetDisplayedHeroLevel(int heroId) {
    const SkinSave* ownedHero = Save::Skin.FindHero(heroId);
    return ownedHero ? ownedHero->Level + 1 : 0;
}
int GetDisplayedPetLevel(int petId) {
    const PetSave* ownedPet = Save::Pet.FindPet(petId);
    return ownedPet ? ownedPet->Level + 1 : 0;
}
}  // namespace

void HeroSave::UpdatePower() {
    const int selectedHero = Skin;
    const int selectedPet = Pet;
    const HeroEntity* heroRow = Base::Hero.Find(selectedHero);
    const int levelSum = GetDisplayedHeroLevel(selectedHero) + GetDisplayedPetLevel(selectedPet);
    const float levelPower = Constant::CofLevelHero * float(levelSum);
    const float basePower = float(heroRow ? heroRow->Power : 0);
    Power = uint64_t(std::nearbyint(levelPower + basePower));
    for (auto& [slot, equipmentId] : Equipments)
        if (const EquipmentSave* equipment = Save::Equipment.FindEquipment(equipmentId)) Power += equipment->Power;
}

void HeroSave::Clear() {
    PerHp = 1;
    LearntHp = 0;
    SetLevel(0, 0);
}

namespace {
bool CanWear(EquipmentType slot, int equipmentId) {
    const EquipmentSave* equipment = Save::Equipment.FindEquipment(equipmentId);
    return equipment && equipment->FindTableRow() && equipment->Type() == slot;
}

void EmptyInvalidSlots(std::map<EquipmentType, int>& wornIds) {
    std::erase_if(wornIds, [](const auto& entry) {
        const auto& [slot, equipmentId] = entry;
        return !CanWear(slot, equipmentId);
    });
}

// Fills empty slots with the pieces that are marked as worn.
void FillEmptySlots(std::map<EquipmentType, int>& wornIds) {
    for (auto& [equipmentId, equipment] : Save::Equipment.Dictionary) {
        const bool isMarkedAsWorn = equipment.Equiped && equipment.FindTableRow();
        if (isMarkedAsWorn) wornIds.try_emplace(equipment.Type(), equipmentId);
    }
}

// Marks exactly the pieces in the slots as worn.
void MarkWornEquipment(const std::map<EquipmentType, int>& wornIds) {
    for (auto& [equipmentId, equipment] : Save::Equipment.Dictionary) {
        const int* wornId = FindValue(wornIds, equipment.Type());
        equipment.SetEquip(wornId && *wornId == equipmentId);
    }
}
}  // namespace

// If the selected hero or pet does not exist, selects the first hero or no pet.
void HeroSave::RepairHeroAndPet() {
    constexpr int firstHero = 0;
    const bool isHeroAvailable = Save::Skin.FindHero(Skin) && Base::Hero.Find(Skin);
    const bool isPetAvailable = Save::Pet.FindPet(Pet) && Base::Pet.Find(Pet);
    if (!isHeroAvailable) Skin = firstHero;
    if (!isPetAvailable) Pet = NoPet;
}

// The worn equipment is stored in this record and in the record of the player's equipment. Either one can have been
// lost, so each one is repaired from the other.
void HeroSave::RepairEquipmentSlots() {
    EmptyInvalidSlots(Equipments);
    FillEmptySlots(Equipments);
    MarkWornEquipment(Equipments);
}

void HeroSave::Fix() {
    const HeroSave previous = *this;
    RepairHeroAndPet();
    RepairEquipmentSlots();
    const bool isUnchanged = Skin == previous.Skin && Pet == previous.Pet && Equipments == previous.Equipments;
    if (isUnchanged) return;
    UpdatePower();
    Save();
}
