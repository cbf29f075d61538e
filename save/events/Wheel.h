#pragma once
#include "content/events/Wheel.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(OnChangeCoinFortune, 245)
EVENT(CompleteMissionWheel, 246)
EVENT(OnBuyWheelPackageSuccesfull, 248)

// A prize on the wheel. The weight of some prizes grows until they are won.
struct WheelOfFortuneItemSave {
    int TimeNoSpinned = 0;
    int Change = 0;  // weight of the prize, despite its name
    int Limit = 0;
    // Weight and limit from the table when it was last read; -1 = never.
    int TableWeight = -1;
    int TableLimit = -1;
    FIELDS(TimeNoSpinned, Change, Limit, StoredAs("FirstChange") = TableWeight, StoredAs("FullLimit") = TableLimit)

    int Weight() const { return Change; }
    int SpinsSinceWeightChange() const { return TimeNoSpinned; }
    // How many times the prize can still be won; unused for unlimited prizes.
    int WinsLeft() const { return Limit; }

    void SetWeight(int newWeight) {
        TimeNoSpinned = 0;
        Change = newWeight;
    }
    void ResetBonusChange(int newWeight) { SetWeight(newWeight); }
    void CountSpinSinceWeightChange() { TimeNoSpinned++; }
    void SetWinsLeft(int winCount) { Limit = winCount; }
    void ResetLimit(int winLimit) { SetWinsLeft(winLimit); }
    // Adapts weight and limit to a changed table.
    void AdaptToTable(const WheelOfFortuneEntity& tableRow);
};

// The wheel of fortune and the coins that the player needs to spin it.
class WheelOfFortuneSave : public BaseDataSave {
public:
    static constexpr int GrandPrizeId = 0;
    static constexpr int RewardSpecialID = GrandPrizeId;
    static constexpr int SpinsUntilGuarantee = 90;  // number of spins after which the grand prize is guaranteed
    static constexpr int AmountTimeWillBeSpecial = SpinsUntilGuarantee;

    std::map<int, WheelOfFortuneItemSave> Dictionary;  // the prizes by ID, which is also the place on the wheel
    int CoinWheelOfFortune = 0;
    int ResetLimitTime = 0;  // total number of refills
    int WheelTime = 0;
    FIELDS(Dictionary, CoinWheelOfFortune, ResetLimitTime, WheelTime)

    std::map<int, WheelOfFortuneItemSave>& Prizes() { return Dictionary; }
    const std::map<int, WheelOfFortuneItemSave>& Prizes() const { return Dictionary; }

    // Number of spins since the grand prize was last won, including the winning spin.
    int SpinsSinceGrandPrize() const { return WheelTime; }
    int RefillCount() const { return ResetLimitTime; }

    void ResetEvent();
    void AddCoins(int coinsToAdd);
    void PlusCoinWheel(int coinsToAdd) { AddCoins(coinsToAdd); }

    // Whether the grand prize can still be won.
    bool IsGrandPrizeLeft() const;
    bool IsHasTimeLimitSpecialReward() const { return IsGrandPrizeLeft(); }
    // Whether the prize at `prizeId` is unlimited or has wins left.
    bool CanWinPrize(int prizeId) const;
    // Randomly selects the prize of the next spin and returns its ID. Returns the grand prize if it is guaranteed, or
    // nullopt if no prize can be won.
    std::optional<int> DrawPrize() const;
    std::optional<int> GetIndexReward() const { return DrawPrize(); }
    // Updates weights, limits and coins after a spin. The caller grants the prize.
    void ApplySpinResult(int wonPrizeId);
    // Updates the growing weights after a spin. If the prize at `wonPrizeId` has a growing weight, resets this weight.
    // Otherwise, all growing weights come closer to their next increase.
    void UpdatePrizeWeights(int wonPrizeId);
    // Counts a spin and deducts its coin. If the prize at `wonPrizeId` is limited, also reduces its remaining number of
    // wins.
    void CountSpin(int wonPrizeId);
    void SubtractCoin(int wonPrizeId) { CountSpin(wonPrizeId); }

    // Whether any limited prize has been won since the last refill.
    bool CanRefillPrizes() const;
    // Returns the price of a refill in diamonds. The first refill is free.
    int GetPrizeRefillCost() const;
    // Resets the limits of all prizes. The caller deducts the price.
    void RefillPrizes();
    void BringUpToDate() override;

private:
    void SetSpinsSinceGrandPrize(int count) { WheelTime = count; }
    void CountRefill() { ResetLimitTime++; }
    // Returns the current weight of a prize, or 0 if it cannot be won.
    int GetPrizeWeight(int prizeId) const;
    void ResetPrizeWeight(int prizeId);
    void ResetChangeItem(int wonPrizeId) { ResetPrizeWeight(wonPrizeId); }
    // Called if a spin has won none of the prizes with a growing weight.
    void GrowPrizeWeights();
    void PlusChangeOfItem() { GrowPrizeWeights(); }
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
