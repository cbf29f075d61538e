#pragma once
#include "content/seasonal/Halloween.h"
#include "framework/Constant.h"
#include "save/events/EventPass.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(ChangePumpkin, 106, int)
EVENT(ClaimExchangeHalloween, 233)
EVENT(CompleteMissionHalloween, 234)
EVENT(ChangeHeartHalloween, 235)

// The player's progress in the Halloween event: pumpkins, attempts, pass, missions and packages.
class HalloweenSave : public EventPass<GameEvent::Halloween, HalloweenMissionType, Base::HalloweenMission> {
public:
    int Pumpkin = 0;     // pumpkins collected in this event period, which determine the step of the pass
    int NewPumpkin = 0;  // pumpkins left to spend
    int Heart = Constant::MaxHeart;
    std::vector<ExchangeSave> Exchanges;
    bool HalloweenEnable = false;
    FIELDS(Pumpkin, NewPumpkin, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, Heart,
           ExchangeCount, Mission, State, Exchanges, EndTime, HalloweenEnable)

    // Updates the reached step of the pass. Each step requires `pumpkinsPerPassStep` pumpkins.
    void CheckCanGet(int pumpkinsPerPassStep);
    // Updates the reached step of the pass. Returns the number of new steps.
    int TrackingHalloweenPassLevelUp(int pumpkinsPerPassStep);
    void AddPumpkin(int count);
    void SubtractPumpkin(int count);
    int GetUnspentPumpkins() const { return NewPumpkin; }
    void SubtractHeart() { Heart = std::max(Heart - 1, 0); }
    void PlusHeart();
    void StackMission(HalloweenMissionType missionType, int progressToAdd);
    void ClaimExchangeItem(int exchangedItemId);
    // Resets the record for a new event period.
    void Reset();
    void NextDay() override;
    void Fix() override;
};

// Daily limit for additional Halloween tickets.
struct BonusTicketHalloweenCollectionSave : PricedLimitSave<Base::BonusTicketHalloween> {};

namespace Save {
extern HalloweenSave Halloween;
extern BonusTicketHalloweenCollectionSave BonusTicketHalloween;
}  // namespace Save
