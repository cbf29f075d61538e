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

// What the player has in the Halloween event: pumpkins, plays, a pass, missions and packages.
class HalloweenSave : public EventPass<GameEvent::Halloween, HalloweenMissionType, Base::HalloweenMission> {
public:
    int Pumpkin = 0;     // collected in this event; the pass counts them
    int NewPumpkin = 0;  // left to spend
    int Heart = Constant::MaxHeart;
    std::vector<ExchangeSave> Exchanges;
    bool HalloweenEnable = false;  // the event is on
    FIELDS(Pumpkin, NewPumpkin, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, Heart,
           ExchangeCount, Mission, State, Exchanges, EndTime, HalloweenEnable)

    // Works out the step of the pass that has been reached.
    void CheckCanGet(int milestone);
    // The same; returns how many steps are new.
    int TrackingHalloweenPassLevelUp(int milestone);
    void AddPumpkin(int value);
    void SubtractPumpkin(int value);
    void SubtractHeart() { Heart = std::max(Heart - 1, 0); }
    void PlusHeart();
    void StackMission(HalloweenMissionType type, int value);
    void ClaimExchangeItem(int id);
    // A new event begins.
    void Reset();
    void NextDay() override;
    void Fix() override;
};

// The tickets that he can still get today.
struct BonusTicketHalloweenCollectionSave : PricedLimitSave<Base::BonusTicketHalloween> {};

namespace Save {
extern HalloweenSave Halloween;
extern BonusTicketHalloweenCollectionSave BonusTicketHalloween;
}  // namespace Save
