#pragma once
#include "content/Mission.h"
#include "content/Package.h"

ENUM(BingoMissionType, Login, KillEnemy, StartBattle, GachaChest)
ENUM(BingoType, Left, Down, Up, Right, LeftToDownRightDiagonalUP, LeftToDownRightDiagonalDown,
     RightToDownLeftDiagonalUP, RightToDownLeftDiagonalDown)
using BingoMissionEntity = TieredMissionRow<BingoMissionType>;

// What drawing a number of the card brings.
struct ContainerBingoEntity {
    int ContainerID = 0;  // the number, from 1
    LootData Reward;
    FIELDS(ContainerID, Reward)
};

// What a full line brings. The k-th row of a kind belongs to the k-th line.
struct BingoRewardEntity {
    BingoType Type = BingoType::Left;
    LootData Reward;
    FIELDS(Type, Reward)
};

// What so many drawn numbers bring.
struct BingoMilestoneRewardEntity {
    int Id = 0;
    int Value = 0;
    std::vector<LootData> Reward;
    FIELDS(Id, Value, Reward)
};

namespace Base {
extern Table<int, ContainerBingoEntity> ContainerBingoTable;
extern ListTable<BingoRewardEntity> BingoRewardTable;
extern Table<int, BingoMissionEntity> BingoMissionTable;
extern ListTable<BingoMilestoneRewardEntity> BingoMilestoneRewardTable;
extern PackageTable BingoPackageTable;
}  // namespace Base
