// Finds gear that would make the hero stronger than the gear that the hero wears.
#include "save/player/Equipments.h"
#include "save/player/Hero.h"

namespace {
// Returns the strongest piece for each slot among the pieces that the hero does not wear.
std::map<EquipmentType, const EquipmentSave*> FindBestUnwornPieces() {
    std::map<EquipmentType, const EquipmentSave*> bestPieces;
    for (auto& [equipmentId, piece] : Save::Equipment.Pieces()) {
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
