#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"

// Shows an equipment item on the ground: its icon in a frame for its rarity.
class ItemEquipmentObject : public Component {
public:
    Image *frame = nullptr, *icon = nullptr;
    Object* objBorder = nullptr;  // glow around legendary items
    FIELDS(frame, icon, objBorder)

    void Set(const EquipmentData& equipment);
};
