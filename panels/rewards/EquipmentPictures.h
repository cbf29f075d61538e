#pragma once
#include <string>

#include "content/Loot.h"

// The pictures that gear is shown with.
namespace EquipmentPictures {

// The frame of a rarity; those with steps share theirs.
std::string Frame(RarityEquipment rarity);
// The same, round, as events and passes show it.
inline std::string NewFrame(RarityEquipment rarity) { return "New" + Frame(rarity); }
// The mark of a step within a rarity; nothing for all others.
std::string Seed(RarityEquipment rarity);
inline std::string Icon(int row) { return "IconEquipment/" + std::to_string(row); }

}  // namespace EquipmentPictures
