/*
 * Defines the two tables keyed by rarity: upgrade data and fusion prices.
 */
#include "content/progression/Rarity.h"

namespace Base {
Table<RarityEquipment, RarityEntity> Rarity{"Rarity", &RarityEntity::Type};
Table<RarityEquipment, ElvolveEntity> Elvolve{"Elvolve", &ElvolveEntity::Rarity};
}  // namespace Base
