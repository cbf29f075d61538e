#pragma once
#include "content/seasonal/Halloween.h"
#include "framework/Constant.h"
#include "save/events/EventPass.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(ChangePumpkin, 106, int)  // the number of collected pumpkins
EVENT(ClaimExchangeHalloween, 233)
EVENT(CompleteMissionHalloween, 234)  // a mission has made progress
EVENT(ChangeHeartHalloween, 235)

// The player's progress in the Halloween event: pumpkins, attempts, pass, missions and packages.
class HalloweenSave : public EventPass<GameEvent::Halloween, HalloweenMissionType, Base::HalloweenMission> {
public:
    int Pumpkin = 0;                 // pumpkins collected in this event period, which determine the step of the pass
    int NewPumpkin = 0;              // pumpkins left to spend
    int Heart = Constant::MaxHeart;  // remaining attempts today
    std::vector<ExchangeSave> Exchanges;
    bool HalloweenEnable = false;
    FIELDS(Pumpkin, NewPumpkin, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, Heart,
           ExchangeCount, Mission, State, Exchanges, EndTime, HalloweenEnable)

    // Updates the reached step of the pass. Each step requires `pumpkinsPerStep` pumpkins. Returns the number of new
    // steps.
    int TrackingHalloweenPassLevelUp(int pumpkinsPerStep) {
        return UpdateReachedStep(Pumpkin, pumpkinsPerStep, Base::HalloweenPass.size());
    }
    void CheckCanGet(int pumpkinsPerStep) { TrackingHalloweenPassLevelUp(pumpkinsPerStep); }
    void AddPumpkin(int count);
    // Deducts unspent pumpkins.
    void SubtractPumpkin(int count);
    // Clear names for tickets, which the members call hearts, and for the two numbers of pumpkins.
    int TicketCount() const { return Heart; }
    void SpendTicket() { SubtractHeart(); }
    void AddTicket() { PlusHeart(); }
    int CollectedPumpkins() const { return Pumpkin; }
    int SpendablePumpkins() const { return NewPumpkin; }

    void SubtractHeart() { Heart = std::max(Heart - 1, 0); }
    void PlusHeart();
    // Adds progress to the missions of this type.
    void StackMission(HalloweenMissionType missionType, int progressToAdd);
    void ClaimExchangeItem(int exchangedItemId);
    // Resets the record for a new event period.
    void Reset();
    void OnDailyReset() override;
    void BringUpToDate() override;
};

// Daily limit for additional Halloween tickets.
struct BonusTicketHalloweenCollectionSave : PricedLimitSave<Base::BonusTicketHalloween> {};

namespace Save {
extern HalloweenSave Halloween;
extern BonusTicketHalloweenCollectionSave BonusTicketHalloween;
}  // namespace Save
