#pragma once
#include "content/seasonal/Christmas.h"
#include "framework/Constant.h"
#include "save/events/EventPass.h"

EVENT(ChangeChristmasGiftbox, 137, int)

// The player's progress in the Christmas event: presents, attempts, pass, missions and packages.
class ChristmasSave : public EventPass<GameEvent::Christmas, ChristmasMissionType, Base::ChristmasMission> {
public:
    int GiftBox = 0;                 // presents collected in this event period, which determine the step of the pass
    int Heart = Constant::MaxHeart;  // remaining attempts today
    int TrySantaClaus = 1;           // 1 = the player can try Santa Claus for free today
    bool ChristmasEnable = false;
    FIELDS(GiftBox, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, Heart, TrySantaClaus,
           ExchangeCount, Mission, State, EndTime, ChristmasEnable)

    // Updates the reached step of the pass. Each step requires `giftsPerStep` presents. Returns the number of new
    // steps.
    int TrackingChristmasPassLevelUp(int giftsPerStep) {
        return UpdateReachedStep(GiftBox, giftsPerStep, Base::ChristmasPass.size());
    }
    void CheckCanGet(int giftsPerStep) { TrackingChristmasPassLevelUp(giftsPerStep); }
    void AddGiftBox(int count);
    void SubtractHeart() { Heart = std::max(Heart - 1, 0); }
    // Resets the record for a new event period.
    void Reset();
    void OnDailyReset() override;
    void BringUpToDate() override;

private:
    void ResetAttempts();
};

namespace Save {
extern ChristmasSave Christmas;
}
