#pragma once
#include "content/events/Wheel.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(OnChangeCoinFortune, 245)
EVENT(CompleteMissionWheel, 246)
EVENT(OnBuyWheelPackageSuccesfull, 248)

// A prize on the wheel. The weight of some prizes grows until they are won.
struct WheelOfFortuneItemSave {
    int TimeNoSpinned = 0;  // spins since the weight last changed
    int Change = 0;         // weight of the prize, despite its name
    int Limit = 0;          // how many times the prize can still be won; unused for unlimited prizes
    // Weight and limit from the table when it was last read; -1 = never.
    int TableWeight = -1;
    int TableLimit = -1;
    FIELDS(TimeNoSpinned, Change, Limit, StoredAs("FirstChange") = TableWeight, StoredAs("FullLimit") = TableLimit)

    void ResetBonusChange(int newWeight) {
        TimeNoSpinned = 0;
        Change = newWeight;
    }
    void ResetLimit(int winLimit) { Limit = winLimit; }
};

// The wheel of fortune and the coins that the player needs to spin it.
class WheelOfFortuneSave : public BaseDataSave {
public:
    static constexpr int RewardSpecialID = 0;           // ID of the grand prize
    static constexpr int AmountTimeWillBeSpecial = 90;  // number of spins after which the grand prize is guaranteed

    std::map<int, WheelOfFortuneItemSave> Dictionary;  // the prizes by ID, which is also the place on the wheel
    int CoinWheelOfFortune = 0;
    int ResetLimitTime = 0;  // total number of refills
    int WheelTime = 0;       // spins since the grand prize was last won, including the winning spin
    FIELDS(Dictionary, CoinWheelOfFortune, ResetLimitTime, WheelTime)

    void ResetEvent();
    void PlusCoinWheel(int coinsToAdd);
    // Deducts a coin for a spin, and counts the spin. If the prize at `wonPrizeId` is limited, also reduces its
    // remaining number of wins.
    void SubtractCoin(int wonPrizeId);
    // Whether the grand prize can still be won.
    bool IsHasTimeLimitSpecialReward() const;
    // Whether the prize at `prizeId` is unlimited or has wins left.
    bool CanWinPrize(int prizeId) const;
    // Randomly selects the prize of the next spin and returns its ID. Returns the grand prize if it is guaranteed, or
    // nullopt if no prize can be won.
    std::optional<int> GetIndexReward() const;
    // Updates the growing weights after a spin. If the prize at `wonPrizeId` has a growing weight, resets this weight.
    // Otherwise, all growing weights come closer to their next increase.
    void UpdatePrizeWeights(int wonPrizeId);
    // Updates weights, limits and coins after a spin. The caller grants the prize.
    void ApplySpinResult(int wonPrizeId);
    // Whether any limited prize has been won since the last refill.
    bool CanRefillPrizes() const;
    // Returns the price of a refill in diamonds. The first refill is free.
    int GetPrizeRefillCost() const;
    // Resets the limits of all prizes. The caller deducts the price.
    void RefillPrizes();
    void Fix() override;

private:
    // Returns the current weight of a prize, or 0 if it cannot be won.
    int GetPrizeWeight(int prizeId) const;
    void ResetChangeItem(int wonPrizeId);
    // Called if a spin has won none of the prizes with a growing weight.
    void PlusChangeOfItem();
    void AddMissingPrizes();
};

class WheelOfFortuneMissionSave
    : public EventMissionsSave<WheelOfFortuneMissionType, Base::WheelOfFortuneMissionTable, On::CompleteMissionWheel> {
};
class WheelOfFortunePackageSave
    : public EventPackagesSave<Base::WheelOfFortunePackageTable, On::OnBuyWheelPackageSuccesfull> {};

// Daily limit for additional coins of the wheel of fortune.
struct WheelOfFortuneBonusCoinCollectionSave : PricedLimitSave<Base::BonusCoinWheelConfigTable> {};

namespace Save {
extern ::WheelOfFortuneSave WheelOfFortuneSave;
extern ::WheelOfFortuneMissionSave WheelOfFortuneMissionSave;
extern ::WheelOfFortunePackageSave WheelOfFortunePackageSave;
extern ::WheelOfFortuneBonusCoinCollectionSave WheelOfFortuneBonusCoinCollectionSave;
}  // namespace Save
