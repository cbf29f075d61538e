#pragma once
#include "content/bosses/Titan.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(TitanChangeMedal, 179)

struct TitanMissionSave {
    int Id = 0;     // TitanMissionType of the mission
    int Value = 0;  // current progress
    int Claim = 0;  // number of claimed targets
    FIELDS(Id, Value, Claim)
};

// The player's progress in titan battles: attempts, medals, missions and purchases.
class TitanSave : public BaseDataSave {
public:
    int Point = 0;
    int Medal = 0;
    int Energy = Constant::MaxHeart;
    DateTime EndTime;
    std::vector<TitanMissionSave> Missions;
    std::vector<PackageSave> Shops;      // items that cost medals
    std::vector<PackageSave> Exchanges;  // packages that cost money
    bool TitanEnable = true;
    FIELDS(Point, Medal, Energy, EndTime, Missions, Shops, Exchanges, TitanEnable)

    // Clear names for tickets, which the members call energy.
    int TicketCount() const { return Energy; }
    void SpendTicket() { SubtractEnergy(); }
    void AddTicket() { PlusEnergy(); }

    void SubtractEnergy();
    void PlusEnergy();
    void AddMedals(int count) { Medal += count; }
    void SubstractMedal(int medalsToSpend);
    TitanMissionSave* GetMission(int missionId) { return FindEntry(Missions, missionId); }
    PackageSave* GetExchangeItem(int itemId) { return FindEntry(Exchanges, itemId); }
    void ClaimMission(int missionId) { IncrementClaimCount(Missions, missionId); }
    void ClaimShopItem(int boughtItemId) { IncrementClaimCount(Shops, boughtItemId); }
    void BuyExchange(int packageId) { IncrementClaimCount(Exchanges, packageId); }
    // Adds `progressToAdd` to the progress of a mission.
    void CompleteMission(TitanMissionType missionType, int progressToAdd);
    void OnDailyReset() override;
    void BringUpToDate() override;
};

// Daily limit for additional tickets for titan battles.
struct TicketTitanCollectionSave : PricedLimitSave<Base::BonusTicket> {};

namespace Save {
extern TitanSave Titan;
extern TicketTitanCollectionSave TicketTitan;
}  // namespace Save
