// Which pieces of gear can be fused. The blacksmith fuses a piece with one or two materials into a piece of the next
// rarity.
#include "save/player/Equipments.h"

using enum RarityEquipment;

bool EquipmentSave::NeedsTwoMaterials() const {
    return Rarity == Common || Rarity == Uncommon || Rarity == Rare || Rarity == Ancient3;
}

bool EquipmentSave::NeedsIdenticalMaterials() const { return NeedsTwoMaterials() || Rarity == Epic2; }

RarityEquipment EquipmentSave::GetRequiredMaterialRarity() const {
    const bool isRarerThanAncient = Rarity > Ancient;  // the enumerators are in rising order
    return isRarerThanAncient ? Ancient : Rarity;
}

bool EquipmentSave::IsMaterialFor(const EquipmentSave& target) const {
    if (!FindTableRow() || !target.FindTableRow()) return false;
    const bool hasHighestRarity = target.Rarity == Legendary;
    if (hasHighestRarity || Rarity != target.GetRequiredMaterialRarity()) return false;
    return target.NeedsIdenticalMaterials() ? Index == target.Index : Type() == target.Type();
}
