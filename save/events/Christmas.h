#pragma once
#include "content/seasonal/Christmas.h"
#include "framework/Constant.h"
#include "save/events/EventPass.h"

EVENT(ChangeChristmasGiftbox, 137, int)

// The player's progress in the Christmas event: presents, attempts, pass, missions and packages.
class ChristmasSave : public EventPass<GameEvent::Christmas, ChristmasMissionType, Base::ChristmasMission> {
public:
    int GiftBox = 0;  // presents collected in this event, which determine the steps of the pass
    int Heart = Constant::MaxHeart;
    int TrySantaClaus = 1;         // 1 = the player can try Santa Claus for free today
    bool ChristmasEnable = false;  // whether the event is active
    FIELDS(GiftBox, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, Heart, TrySantaClaus,
           ExchangeCount, Mission, State, EndTime, ChristmasEnable)

    // Updates the reached step of the pass. `milestone` is the number of presents per step.
    void CheckCanGet(int milestone);
    // Updates the reached step of the pass. Returns how many steps are new.
    int TrackingChristmasPassLevelUp(int milestone);
    void AddGiftBox(int value);
    void SubtractHeart() { Heart = std::max(Heart - 1, 0); }
    // Resets everything for a new event period.
    void Reset();
    void NextDay() override;
    void Fix() override;
};

namespace Save {
extern ChristmasSave Christmas;
}
