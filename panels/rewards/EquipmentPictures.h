#pragma once
#include <string>

#include "content/Loot.h"

// Names of the pictures for equipment.
namespace EquipmentPictures {

// Returns the name of the frame for a rarity. The steps of a rarity, such as Epic1 and Epic2, share one frame.
std::string GetFrame(RarityEquipment rarity);
// Returns the name of the round frame for a rarity. Event screens and battle passes use round frames.
inline std::string GetRoundFrame(RarityEquipment rarity) { return "New" + GetFrame(rarity); }
// Returns the name of the icon for a step within a rarity, such as Epic1. Returns an empty text for all other rarities.
std::string GetRarityStepIcon(RarityEquipment rarity);
inline std::string GetIcon(int equipmentRow) { return "IconEquipment/" + std::to_string(equipmentRow); }

}  // namespace EquipmentPictures
