#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"

// How a piece of gear looks on the ground: its own picture in the frame of its rarity.
class ItemEquipmentObject : public Component {
public:
    Image *frame = nullptr, *icon = nullptr;
    Object* objBorder = nullptr;  // shines around a legendary one
    FIELDS(frame, icon, objBorder)

    void Set(const EquipmentData& equipment);
};
