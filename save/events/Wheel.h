#pragma once
#include "content/events/Wheel.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(OnChangeCoinFortune, 245)
EVENT(CompleteMissionWheel, 246)
EVENT(OnBuyWheelPackageSuccesfull, 248)

// A place on the wheel. Its weight grows while it is not hit.
struct WheelOfFortuneItemSave {
    int TimeNoSpinned = 0;  // spins since its weight was last reset
    int Change = 0;         // its weight
    int Limit = 0;          // how often it can still be won, if it has a limit
    int FirstChange = -1;   // both as the table had them, once that was noted
    int FullLimit = -1;
    FIELDS(TimeNoSpinned, Change, Limit, FirstChange, FullLimit)

    void ResetBonusChange(int value) {
        TimeNoSpinned = 0;
        Change = value;
    }
    void ResetLimit(int value) { Limit = value; }
    // An update may have changed the table. What has grown and what was won stay.
    void UpdateFromTable(const WheelOfFortuneEntity& row);
};

// The wheel of fortune and the coins that turn it.
class WheelOfFortuneSave : public BaseDataSave {
public:
    static constexpr int RewardSpecialID = 0;           // the place of the grand prize
    static constexpr int AmountTimeWillBeSpecial = 90;  // after so many spins it comes for sure

    std::map<int, WheelOfFortuneItemSave> Dictionary;
    int CoinWheelOfFortune = 0;
    int ResetLimitTime = 0;  // refreshes of the limits; they outlast the event
    int WheelTime = 0;       // spins since place 0 was last won, that one included
    FIELDS(Dictionary, CoinWheelOfFortune, ResetLimitTime, WheelTime)

    void ResetEvent();
    void PlusCoinWheel(int value);
    // Pays a spin that has hit this place.
    void SubtractCoin(int place);
    // Place 0 can still be won.
    bool IsHasTimeLimitSpecialReward() const;
    // It has no limit, or wins left.
    bool CanWin(int place) const;
    // Where the next spin ends: by weight among what can be won, or on the grand prize if that is due. Nothing if
    // nothing can be won.
    std::optional<int> GetIndexReward() const;
    // After a hit there: a place whose odds grow begins anew; any other lets theirs grow.
    void UpdateOdds(int place);
    // Books a spin that ends there: the odds, the guarantee, the limit and the coin. The prize is not given here.
    void CountSpin(int place);
    // A prize with a limit has been won.
    bool CanRefill() const;
    // Diamonds; the first refill is free.
    int GetRefillPrice() const;
    // Gives every place its wins back, once that is paid.
    void Refill();
    void Fix() override;

private:
    void ResetChangeItem(int place);
    void PlusChangeOfItem();
    void AddPlaces();
};

class WheelOfFortuneMissionSave
    : public EventMissionsSave<WheelOfFortuneMissionType, Base::WheelOfFortuneMissionTable, On::CompleteMissionWheel> {
};
class WheelOfFortunePackageSave
    : public EventPackagesSave<Base::WheelOfFortunePackageTable, On::OnBuyWheelPackageSuccesfull> {};

// The coins that he can still get today.
struct WheelOfFortuneBonusCoinCollectionSave : PricedLimitSave<Base::BonusCoinWheelConfigTable> {};

namespace Save {
extern ::WheelOfFortuneSave WheelOfFortuneSave;
extern ::WheelOfFortuneMissionSave WheelOfFortuneMissionSave;
extern ::WheelOfFortunePackageSave WheelOfFortunePackageSave;
extern ::WheelOfFortuneBonusCoinCollectionSave WheelOfFortuneBonusCoinCollectionSave;
}  // namespace Save
