#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "content/store/Tickets.h"

MEMBER(LootType, WheelOfFortuneCoin, 25)  // token that pays for a spin

ENUM(WheelOfFortuneMissionType, Login, KillEnemy, StartBattle, GachaChest)
using WheelOfFortuneMissionEntity = TieredMissionRow<WheelOfFortuneMissionType>;

// A sector of the wheel.
struct WheelOfFortuneEntity {
    int Id = 0;  // 0 = the special prize
    LootData Reward;
    int Change = 0;  // relative probability
    bool IsRare = false;
    int BonusChange = 0;  // added to `Change` after BonusAfter spins
    int BonusAfter = 0;   // number of spins without winning this prize
    int Limit = 0;        // how many times the prize can be won; 0 = no limit
    FIELDS(Id, Reward, Change, IsRare, BonusChange, BonusAfter, Limit)

    int Weight() const { return Change; }
    int WeightGrowth() const { return BonusChange; }
    bool HasGrowingWeight() const { return BonusChange != 0; }
};

namespace Base {
extern Table<int, WheelOfFortuneEntity> WheelOfFortuneTable;
extern Table<int, WheelOfFortuneMissionEntity> WheelOfFortuneMissionTable;
extern PackageTable WheelOfFortunePackageTable;
extern TicketPrices BonusCoinWheelConfigTable;
}  // namespace Base
