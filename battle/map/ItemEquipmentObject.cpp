#include "battle/map/ItemEquipmentObject.h"

COMPONENT(ItemEquipmentObject)

void ItemEquipmentObject::Set(const EquipmentData& piece) {
    frame->Set("FrameEquipment/" + NameOf(piece.Rarity));
    icon->Set("IconEquipment/" + std::to_string(piece.Id));
    objBorder->SetActive(piece.Rarity == RarityEquipment::Legendary);
}
