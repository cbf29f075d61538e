#pragma once
#include <string>

#include "content/Loot.h"

// Names of the pictures for equipment.
namespace EquipmentPictures {

// Returns the name of the frame for a rarity. The steps of a rarity, such as Epic1 and Epic2, share one frame.
std::string GetFramePictureName(RarityEquipment rarity);
// Returns the name of the round frame for a rarity. Event screens and battle passes use round frames.
inline std::string GetRoundFramePictureName(RarityEquipment rarity) { return "New" + GetFramePictureName(rarity); }
// Returns the name of the icon for a rarity with a step number, such as Epic1. Returns an empty string for rarities
// without a step number, such as Epic.
std::string GetRaritySublevelIconName(RarityEquipment rarity);
inline std::string GetEquipmentIconName(int equipmentId) { return "IconEquipment/" + std::to_string(equipmentId); }

}  // namespace EquipmentPictures
