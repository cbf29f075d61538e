/*
 * Defines the global bingo tables. The ListTable and Table constructors only register loaders, so
 * these tables stay empty until the loaders run.
 */
#include "content/events/Bingo.h"

namespace Base {
Table<int, ContainerBingoEntity> ContainerBingoTable{"BingoItemReward", &ContainerBingoEntity::ContainerID};
ListTable<BingoRewardEntity> BingoRewardTable{"BingoReward"};
Table<int, BingoMissionEntity> BingoMissionTable{"BingoMission", &BingoMissionEntity::Id};
ListTable<BingoMilestoneRewardEntity> BingoMilestoneRewardTable{"MilestoneRewardEntity"};
PackageTable BingoPackageTable{"BingoPackage", &PackageEntity::Id};
}  // namespace Base
