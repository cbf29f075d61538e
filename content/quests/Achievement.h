#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

ENUM(AchievementType, OpenSilverChest, OpenGoldenChest, UpgradeEquipment, Login, OwnEquipment, UseCoin, UseDiamond,
     OwnHero, WatchAds, Win, Lose)

struct AchievementEntity {
    int Id = 0;
    AchievementType Type = AchievementType::OpenSilverChest;
    std::vector<int> Target;        // target of each tier; the player's count is never reset
    std::vector<LootData> Rewards;  // reward of each tier; the last entry repeats
    FIELDS(Id, Type, Target, Rewards)
};

namespace Base {
extern Table<AchievementType, AchievementEntity> Achievement;
}
