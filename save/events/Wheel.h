#pragma once
#include "content/events/Wheel.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(OnChangeCoinFortune, 245)
EVENT(CompleteMissionWheel, 246)
EVENT(OnBuyWheelPackageSuccesfull, 248)

// A place on the wheel. The weight of some prizes grows until they are won.
struct WheelOfFortuneItemSave {
    int TimeNoSpinned = 0;  // spins since the weight was last changed
    int Change = 0;         // the current weight ("chance")
    int Limit = 0;          // how often the prize can still be won, if it is limited
    int FirstChange = -1;   // weight and full limit in the table when it was last read; -1 = never
    int FullLimit = -1;
    FIELDS(TimeNoSpinned, Change, Limit, FirstChange, FullLimit)

    void ResetBonusChange(int value) {
        TimeNoSpinned = 0;
        Change = value;
    }
    void ResetLimit(int value) { Limit = value; }
    // Adapts the values to a table that an update has changed. Keeps gained weight and counted wins.
    void UpdateFromTable(const WheelOfFortuneEntity& row);
};

// The wheel of fortune and the coins that the player needs to spin it.
class WheelOfFortuneSave : public BaseDataSave {
public:
    static constexpr int RewardSpecialID = 0;           // place of the grand prize
    static constexpr int AmountTimeWillBeSpecial = 90;  // number of spins after which the grand prize is guaranteed

    std::map<int, WheelOfFortuneItemSave> Dictionary;
    int CoinWheelOfFortune = 0;
    int ResetLimitTime = 0;  // number of refills; not reset with the event
    int WheelTime = 0;       // spins since the grand prize was last won, including that one
    FIELDS(Dictionary, CoinWheelOfFortune, ResetLimitTime, WheelTime)

    void ResetEvent();
    void PlusCoinWheel(int value);
    // Deducts a coin for a spin that ended at this place, and counts the win if the prize is limited.
    void SubtractCoin(int place);
    // Whether the grand prize can still be won.
    bool IsHasTimeLimitSpecialReward() const;
    // Whether the prize has no limit, or has not reached it.
    bool CanWin(int place) const;
    // Draws the place where the next spin ends, by weight, or returns the grand prize if it is guaranteed. Returns
    // nullopt if no prize can be won.
    std::optional<int> GetIndexReward() const;
    // Changes the weights after a spin. If the won prize has a growing weight, resets it; otherwise counts a miss for
    // all growing weights.
    void UpdateOdds(int place);
    // Updates weights, limits, the guaranteed prize and the coins after a spin. The caller grants the prize.
    void CountSpin(int place);
    // Whether any limited prize has been won since the last refill.
    bool CanRefill() const;
    // Returns the price in diamonds. The first refill is free.
    int GetRefillPrice() const;
    // Resets the limits of all prizes. The caller deducts the price.
    void Refill();
    void Fix() override;

private:
    void ResetChangeItem(int place);
    void PlusChangeOfItem();
    void AddMissingPlaces();
};

class WheelOfFortuneMissionSave
    : public EventMissionsSave<WheelOfFortuneMissionType, Base::WheelOfFortuneMissionTable, On::CompleteMissionWheel> {
};
class WheelOfFortunePackageSave
    : public EventPackagesSave<Base::WheelOfFortunePackageTable, On::OnBuyWheelPackageSuccesfull> {};

// How many coins the player can still get today.
struct WheelOfFortuneBonusCoinCollectionSave : PricedLimitSave<Base::BonusCoinWheelConfigTable> {};

namespace Save {
extern ::WheelOfFortuneSave WheelOfFortuneSave;
extern ::WheelOfFortuneMissionSave WheelOfFortuneMissionSave;
extern ::WheelOfFortunePackageSave WheelOfFortunePackageSave;
extern ::WheelOfFortuneBonusCoinCollectionSave WheelOfFortuneBonusCoinCollectionSave;
}  // namespace Save
