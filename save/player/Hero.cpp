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
// Whether a rarer piece is stronger than a worn piece would be without its levels.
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

std::map<EquipmentType, int> HeroSave::FindBetterEquipment() const {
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

std::map<EquipmentType, int> HeroSave::FindStrongestUnwornEquipment() const {
    HeroSave heroWithoutGear = *this;
    heroWithoutGear.Equipments.clear();
    return heroWithoutGear.FindBetterEquipment();
}

bool HeroSave::HasBetterEquipmentAfterLevelReset() const {
    for (auto& [slot, equipmentId] : FindStrongestUnwornEquipment()) {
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

void HeroSave::UpdatePower() {
    const PetSave* pet = Save::Pet.FindPet(Pet);
    const SkinSave* hero = Save::Skin.FindHero(Skin);
    const HeroEntity* heroRow = Base::Hero.Find(Skin);
    // Levels are stored from 0, but count from 1.
    const int petLevel = pet ? pet->Level + 1 : 0;
    const int heroLevel = hero ? hero->Level + 1 : 0;
    const float levelPower = Constant::CofLevelHero * float(petLevel + heroLevel);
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

// Synchronizes the equipment slots with the `Equiped` flags of the pieces, because either record may have been lost.
void SynchronizeSlots(std::map<EquipmentType, int>& wornIds) {
    std::erase_if(wornIds, [](const auto& entry) {
        const auto& [slot, equipmentId] = entry;
        return !CanWear(slot, equipmentId);
    });
    for (auto& [equipmentId, equipment] : Save::Equipment.Dictionary)
        if (equipment.Equiped && equipment.FindTableRow()) wornIds.try_emplace(equipment.Type(), equipmentId);
    for (auto& [equipmentId, equipment] : Save::Equipment.Dictionary) {
        const int* wornId = FindValue(wornIds, equipment.Type());
        equipment.SetEquip(wornId && *wornId == equipmentId);
    }
}
}  // namespace

void HeroSave::Fix() {
    const int previousHero = Skin;
    const int previousPet = Pet;
    const std::map<EquipmentType, int> previousEquipment = Equipments;
    const bool isHeroAvailable = Save::Skin.FindHero(previousHero) && Base::Hero.Find(previousHero);
    const bool isPetAvailable = Save::Pet.FindPet(previousPet) && Base::Pet.Find(previousPet);
    if (!isHeroAvailable) Skin = 0;
    if (!isPetAvailable) Pet = NoPet;
    SynchronizeSlots(Equipments);
    const bool isUnchanged = Skin == previousHero && Pet == previousPet && Equipments == previousEquipment;
    if (isUnchanged) return;
    UpdatePower();
    BaseDataSave::Save();
}
