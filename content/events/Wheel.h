#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "content/store/Tickets.h"

MEMBER(LootType, WheelOfFortuneCoin, 25)  // pays for a spin

ENUM(WheelOfFortuneMissionType, Login, KillEnemy, StartBattle, GachaChest)
using WheelOfFortuneMissionEntity = TieredMissionRow<WheelOfFortuneMissionType>;

// A place on the wheel.
struct WheelOfFortuneEntity {
    int Id = 0;  // 0 is the special prize
    LootData Reward;
    int Change = 0;  // weight
    bool IsRare = false;
    int BonusChange = 0;  // what the weight gains ...
    int BonusAfter = 0;   // ... after so many spins without it
    int Limit = 0;        // how often it may be won; 0: always
    FIELDS(Id, Reward, Change, IsRare, BonusChange, BonusAfter, Limit)
};

namespace Base {
extern Table<int, WheelOfFortuneEntity> WheelOfFortuneTable;
extern Table<int, WheelOfFortuneMissionEntity> WheelOfFortuneMissionTable;
extern PackageTable WheelOfFortunePackageTable;
extern TicketPrices BonusCoinWheelConfigTable;
}  // namespace Base
