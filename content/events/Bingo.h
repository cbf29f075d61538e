#pragma once
#include "content/Mission.h"
#include "content/Package.h"

ENUM(BingoMissionType, Login, KillEnemy, StartBattle, GachaChest)
ENUM(BingoType, Left, Down, Up, Right, LeftToDownRightDiagonalUP, LeftToDownRightDiagonalDown,
     RightToDownLeftDiagonalUP, RightToDownLeftDiagonalDown)
using BingoMissionEntity = TieredMissionRow<BingoMissionType>;

// The reward for drawing a number of the bingo card.
struct ContainerBingoEntity {
    int ContainerID = 0;  // number on the card, starting at 1
    LootData Reward;
    FIELDS(ContainerID, Reward)
};

// The reward for a complete line of the bingo card.
struct BingoRewardEntity {
    BingoType Type = BingoType::Left;
    LootData Reward;
    FIELDS(Type, Reward)
};

// The reward for drawing `Value` numbers of the bingo card.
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
