#pragma once
#include "content/bosses/Titan.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(TitanChangeMedal, 179)

struct TitanMissionSave {
    int Id = 0;     // its TitanMissionType
    int Value = 0;  // what has been counted
    int Claim = 0;  // targets whose reward was taken
    FIELDS(Id, Value, Claim)
};

// The titan's battles: the player's plays, his medals and what he has bought for them.
class TitanSave : public BaseDataSave {
public:
    int Point = 0;
    int Medal = 0;
    int Energy = Constant::MaxHeart;
    DateTime EndTime;
    std::vector<TitanMissionSave> Missions;
    std::vector<PackageSave> Shops;      // for medals
    std::vector<PackageSave> Exchanges;  // packages for money
    bool TitanEnable = true;
    FIELDS(Point, Medal, Energy, EndTime, Missions, Shops, Exchanges, TitanEnable)

    void SubtractEnergy();
    void PlusEnergy();
    void AddMedal(int value) { Medal += value; }
    void SubstractMedal(int cost);
    TitanMissionSave* GetMission(int id) { return FindEntry(Missions, id); }
    PackageSave* GetExchangeItem(int id) { return FindEntry(Exchanges, id); }
    void ClaimMission(int id) { CountClaim(Missions, id); }
    void ClaimShopItem(int id) { CountClaim(Shops, id); }
    void BuyExchange(int id) { CountClaim(Exchanges, id); }
    // Counts for a mission.
    void CompleteMission(TitanMissionType type, int value);
    void NextDay() override;
    void Fix() override;
};

// The tickets that he can still get today.
struct TicketTitanCollectionSave : PricedLimitSave<Base::BonusTicket> {};

namespace Save {
extern TitanSave Titan;
extern TicketTitanCollectionSave TicketTitan;
}  // namespace Save
