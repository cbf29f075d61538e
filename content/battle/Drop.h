#pragma once
#include "content/Weights.h"
#include "content/database/Table.h"

ENUM(ExpType, Small, Medium, Big)

// The loot that enemies drop in a zone. All ranges include both ends.
struct DropGGEEntity {
    int Zone = 0;
    float CoinDropChance = 0;
    int CoinMin = 0;
    int CoinMax = 0;
    float DiamondDropChance = 0;
    int DiamondMin = 0;
    int DiamondMax = 0;
    float EquipmentDropChance = 0;
    Weights EquipmentRarityChance;  // probability of each RarityEquipment
    float RuneDropChance = 0;
    int RuneMin = 0;
    int RuneMax = 0;
    FIELDS(Zone, CoinDropChance, CoinMin, CoinMax, DiamondDropChance, DiamondMin, DiamondMax, EquipmentDropChance,
           EquipmentRarityChance, RuneDropChance, RuneMin, RuneMax)
};

// The experience orbs that enemies drop in a level.
struct ExpEntity {
    int Wave = 0;      // number of the level in its zone
    Weights DropRate;  // probability of each ExpType
    FIELDS(Wave, DropRate)
};

namespace Base {
extern Table<int, DropGGEEntity> DropGGE;  // keyed by zone
extern Table<int, ExpEntity> Exp;          // keyed by level number

// Returns the drops of a zone. Zones after the last row use the last row.
const DropGGEEntity& GetZoneDrops(int zone);
}  // namespace Base
