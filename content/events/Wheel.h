#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "content/store/Tickets.h"

MEMBER(LootType, WheelOfFortuneCoin, 25)  // price of a spin

ENUM(WheelOfFortuneMissionType, Login, KillEnemy, StartBattle, GachaChest)
using WheelOfFortuneMissionEntity = TieredMissionRow<WheelOfFortuneMissionType>;

// A sector of the wheel.
struct WheelOfFortuneEntity {
    int Id = 0;  // 0 = special prize
    LootData Reward;
    int Change = 0;  // weight
    bool IsRare = false;
    int BonusChange = 0;  // added to the weight after BonusAfter spins
    int BonusAfter = 0;   // number of spins without this prize
    int Limit = 0;        // how often the prize can be won; 0 = no limit
    FIELDS(Id, Reward, Change, IsRare, BonusChange, BonusAfter, Limit)
};

namespace Base {
extern Table<int, WheelOfFortuneEntity> WheelOfFortuneTable;
extern Table<int, WheelOfFortuneMissionEntity> WheelOfFortuneMissionTable;
extern PackageTable WheelOfFortunePackageTable;
extern TicketPrices BonusCoinWheelConfigTable;
}  // namespace Base
