// The gear that the hero wears.
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"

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

// The worn equipment is stored in this record and in the record of the player's equipment. Either one can have been
// lost, so each one is repaired from the other.
void HeroSave::RepairEquipmentSlots() {
    EmptyInvalidSlots(Equipments);
    FillEmptySlots(Equipments);
    MarkWornEquipment(Equipments);
}
