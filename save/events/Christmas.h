#pragma once
#include "content/seasonal/Christmas.h"
#include "framework/Constant.h"
#include "save/events/EventPass.h"

EVENT(ChangeChristmasGiftbox, 137, int)

// What the player has in the Christmas event: presents, plays, a pass, missions and packages.
class ChristmasSave : public EventPass<GameEvent::Christmas, ChristmasMissionType, Base::ChristmasMission> {
public:
    int GiftBox = 0;  // collected in this event; the pass counts them
    int Heart = Constant::MaxHeart;
    int TrySantaClaus = 1;         // 1: he can be tried today
    bool ChristmasEnable = false;  // the event is on
    FIELDS(GiftBox, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, Heart, TrySantaClaus,
           ExchangeCount, Mission, State, EndTime, ChristmasEnable)

    // Works out the step of the pass that has been reached.
    void CheckCanGet(int milestone);
    // The same; returns how many steps are new.
    int TrackingChristmasPassLevelUp(int milestone);
    void AddGiftBox(int value);
    void SubtractHeart() { Heart = std::max(Heart - 1, 0); }
    // A new event begins.
    void Reset();
    void NextDay() override;
    void Fix() override;
};

namespace Save {
extern ChristmasSave Christmas;
}
