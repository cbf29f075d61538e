#pragma once
#include <string>

#include "content/Loot.h"

// The pictures that gear is shown with.
namespace EquipmentPictures {

// The frame of a rarity; those with steps share theirs.
std::string GetFrame(RarityEquipment rarity);
// The same, round, as events and passes show it.
inline std::string GetRoundFrame(RarityEquipment rarity) { return "New" + GetFrame(rarity); }
// The mark of a step within a rarity; nothing for all others.
std::string GetRarityStepIcon(RarityEquipment rarity);
inline std::string GetIcon(int equipmentRow) { return "IconEquipment/" + std::to_string(equipmentRow); }

}  // namespace EquipmentPictures
