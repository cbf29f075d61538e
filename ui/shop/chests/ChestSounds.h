#pragma once
#include "content/Loot.h"

// Returns the sound for the moment in which a chest reveals its content. The names of these sounds are Vietnamese. They
// mean "open a green item", "open a blue item" and "open a purple item".
inline const char* GetFanfare(RarityEquipment rarity) {
    if (rarity < RarityEquipment::Rare) return "SFX/Mở ra đồ xanh lá";
    if (rarity == RarityEquipment::Rare) return "SFX/Mở ra đồ xanh dương";
    return "SFX/Mở ra đồ tím";
}
