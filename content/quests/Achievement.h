#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

ENUM(AchievementType, OpenSilverChest, OpenGoldenChest, UpgradeEquipment, Login, OwnEquipment, UseCoin, UseDiamond,
     OwnHero, WatchAds, Win, Lose)

struct AchievementEntity {
    int Id = 0;
    AchievementType Type = AchievementType::OpenSilverChest;
    std::vector<int> Target;        // of each tier, counted since the first day
    std::vector<LootData> Rewards;  // of each tier; the last one repeats
    FIELDS(Id, Type, Target, Rewards)
};

namespace Base {
extern Table<AchievementType, AchievementEntity> Achievement;
}
