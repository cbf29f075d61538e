// The gear that the hero wears. BetterEquipment.cpp finds pieces that the hero should wear instead.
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
    for (auto& [equipmentId, equipment] : Save::Equipment.Pieces()) {
        const bool isMarkedAsWorn = equipment.Equiped && equipment.FindTableRow();
        if (isMarkedAsWorn) wornIds.try_emplace(equipment.Type(), equipmentId);
    }
}

// Marks exactly the pieces in the slots as worn.
void MarkWornEquipment(const std::map<EquipmentType, int>& wornIds) {
    for (auto& [equipmentId, equipment] : Save::Equipment.Pieces()) {
        const int* wornId = FindValue(wornIds, equipment.Type());
        equipment.SetEquip(wornId && *wornId == equipmentId);
    }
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

// The worn equipment is stored in this record and in the record of the player's equipment. Either one can have been
// lost, so each one is repaired from the other.
void HeroSave::RepairEquipmentSlots() {
    EmptyInvalidSlots(Equipments);
    FillEmptySlots(Equipments);
    MarkWornEquipment(Equipments);
}
