// A spin of the wheel of fortune. Each prize has a weight, which determines how likely it is. Some weights grow with
// each spin that wins none of these prizes. If the player has not won the grand prize for 90 spins, it is guaranteed.
#include "framework/Draws.h"
#include "save/events/Wheel.h"

bool WheelOfFortuneSave::IsGrandPrizeLeft() const {
    const WheelOfFortuneItemSave* grandPrize = FindValue(Prizes(), GrandPrizeId);
    return grandPrize && grandPrize->WinsLeft() > 0;
}

bool WheelOfFortuneSave::CanWinPrize(int prizeId) const {
    const bool isUnlimited = Base::WheelOfFortuneTable[prizeId].Limit <= 0;
    return isUnlimited || Prizes().at(prizeId).WinsLeft() > 0;
}

std::optional<int> WheelOfFortuneSave::DrawPrize() const {
    const bool isGrandPrizeGuaranteed = SpinsSinceGrandPrize() >= SpinsUntilGuarantee && IsGrandPrizeLeft();
    if (isGrandPrizeGuaranteed) return GrandPrizeId;
    std::vector<int> weights;
    for (const WheelOfFortuneEntity& prize : Base::WheelOfFortuneTable) weights.push_back(GetPrizeWeight(prize.Id));
    const bool canWinAnyPrize = std::ranges::any_of(weights, [](int weight) { return weight > 0; });
    if (!canWinAnyPrize) return {};
    return MathExtension::DrawWeightedIndex(weights, GetPurchaseRandomStream());
}

int WheelOfFortuneSave::GetPrizeWeight(int prizeId) const {
    if (!CanWinPrize(prizeId)) return 0;
    const int weight = Prizes().at(prizeId).Weight();
    // The additional 1 makes the grand prize possible even if its weight is 0.
    return prizeId == GrandPrizeId ? weight + 1 : weight;
}

void WheelOfFortuneSave::ApplySpinResult(int wonPrizeId) {
    UpdatePrizeWeights(wonPrizeId);
    if (wonPrizeId == GrandPrizeId) SetSpinsSinceGrandPrize(0);  // the next line counts the winning spin as the first
    CountSpin(wonPrizeId);
    Save::MarkRecordsChanged();
}

void WheelOfFortuneSave::CountSpin(int wonPrizeId) {
    const WheelOfFortuneEntity* prize = Base::WheelOfFortuneTable.Find(wonPrizeId);
    const bool isLimited = prize && prize->Limit > 0;
    if (isLimited) {
        WheelOfFortuneItemSave& wonPrize = Prizes()[wonPrizeId];
        wonPrize.SetWinsLeft(wonPrize.WinsLeft() - 1);
    }
    SetSpinsSinceGrandPrize(SpinsSinceGrandPrize() + 1);
    AddCoins(-1);
}

void WheelOfFortuneSave::UpdatePrizeWeights(int wonPrizeId) {
    if (Base::WheelOfFortuneTable[wonPrizeId].HasGrowingWeight()) ResetPrizeWeight(wonPrizeId);
    else GrowPrizeWeights();
}

void WheelOfFortuneSave::ResetPrizeWeight(int prizeId) {
    Prizes()[prizeId].SetWeight(Base::WheelOfFortuneTable[prizeId].Weight());
}

void WheelOfFortuneSave::GrowPrizeWeights() {
    for (const WheelOfFortuneEntity& tableRow : Base::WheelOfFortuneTable) {
        if (!tableRow.HasGrowingWeight()) continue;
        WheelOfFortuneItemSave& prize = Prizes()[tableRow.Id];
        prize.CountSpinSinceWeightChange();
        const bool shouldWeightGrow = prize.SpinsSinceWeightChange() >= tableRow.BonusAfter;
        if (shouldWeightGrow) prize.SetWeight(prize.Weight() + tableRow.WeightGrowth());
    }
}
