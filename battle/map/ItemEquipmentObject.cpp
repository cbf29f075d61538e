#include "battle/map/ItemEquipmentObject.h"

COMPONENT(ItemEquipmentObject);

void ItemEquipmentObject::Set(const EquipmentData& equipment) {
    frame->SetPicture("FrameEquipment/" + GetEnumName(equipment.Rarity));
    icon->SetPicture("IconEquipment/" + std::to_string(equipment.Id));
    objBorder->SetActive(equipment.Rarity == RarityEquipment::Legendary);
}
