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

// Returns the strongest piece for each slot among the pieces that the hero does not wear.
std::map<EquipmentType, const EquipmentSave*> FindBestUnwornPieces() {
    std::map<EquipmentType, const EquipmentSave*> bestPieces;
    for (auto& [equipmentId, piece] : Save::Equipment.Dictionary) {
        if (piece.Equiped || !piece.FindTableRow()) continue;
        const EquipmentSave*& best = bestPieces[piece.Type()];
        if (!best || piece.Power > best->Power) best = &piece;
    }
    return bestPieces;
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
    for (auto& [slot, unwornPiece] : FindBestUnwornPieces()) {
        const EquipmentSave* wornPiece = FindEquippedItem(slot);
        if (!wornPiece || unwornPiece->Power > wornPiece->Power) betterEquipment[slot] = unwornPiece->Id;
    }
    return betterEquipment;
}

bool HeroSave::ShouldSwapToRarerEquipment() const {
    return std::ranges::any_of(FindBestUnwornPieces(), [this](const auto& entry) {
        const auto& [slot, unwornPiece] = entry;
        const EquipmentSave* wornPiece = FindEquippedItem(slot);
        return wornPiece && IsBetterAfterLevelReset(*unwornPiece, *wornPiece);
    });
}

// The worn equipment is stored in this record and in the record of the player's equipment. Either one can have been
// lost, so each one is repaired from the other.
void HeroSave::RepairEquipmentSlots() {
    EmptyInvalidSlots(Equipments);
    FillEmptySlots(Equipments);
    MarkWornEquipment(Equipments);
}
