#include "battle/map/ItemEquipmentObject.h"

COMPONENT(ItemEquipmentObject)

void ItemEquipmentObject::Set(const EquipmentData& piece) {
    frame->SetPicture("FrameEquipment/" + NameOf(piece.Rarity));
    icon->SetPicture("IconEquipment/" + std::to_string(piece.Id));
    objBorder->SetActive(piece.Rarity == RarityEquipment::Legendary);
}
