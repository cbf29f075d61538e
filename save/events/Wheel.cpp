#include "save/events/Wheel.h"

#include "framework/Draws.h"
#include "save/Tuning.h"

WheelOfFortuneSave Save::WheelOfFortuneSave;
WheelOfFortuneMissionSave Save::WheelOfFortuneMissionSave;
WheelOfFortunePackageSave Save::WheelOfFortunePackageSave;
WheelOfFortuneBonusCoinCollectionSave Save::WheelOfFortuneBonusCoinCollectionSave;

void WheelOfFortuneItemSave::UpdateWeightAndLimit(const WheelOfFortuneEntity& tableRow) {
    auto applyChange = [](int& current, int& previousTableValue, int tableValue) {
        if (previousTableValue >= 0) current = std::max(current + tableValue - previousTableValue, 0);
        previousTableValue = tableValue;
    };
    applyChange(Change, FirstChange, tableRow.Change);
    applyChange(Limit, FullLimit, tableRow.Limit);
}

void WheelOfFortuneSave::ResetEvent() {
    WheelTime = 0;
    CoinWheelOfFortune = 0;
    Save::WheelOfFortuneMissionSave.ResetMission();
    Save::WheelOfFortunePackageSave.ResetPackage();
    Dictionary.clear();
    AddMissingPrizes();
    Save::MarkRecordsChanged();
}

void WheelOfFortuneSave::PlusCoinWheel(int count) {
    CoinWheelOfFortune += count;
    On::OnChangeCoinFortune.Post();
}

void WheelOfFortuneSave::SubtractCoin(int prizeId) {
    if (auto* row = Base::WheelOfFortuneTable.Find(prizeId); row && row->Limit > 0) Dictionary[prizeId].Limit--;
    WheelTime++;
    PlusCoinWheel(-1);
}

void WheelOfFortuneSave::ResetChangeItem(int prizeId) {
    Dictionary[prizeId].ResetBonusChange(Base::WheelOfFortuneTable[prizeId].Change);
}

bool WheelOfFortuneSave::IsHasTimeLimitSpecialReward() const {
    auto* special = FindValue(Dictionary, RewardSpecialID);
    return special && special->Limit > 0;
}

bool WheelOfFortuneSave::CanWinPrize(int prizeId) const {
    return Base::WheelOfFortuneTable[prizeId].Limit <= 0 || Dictionary.at(prizeId).Limit > 0;
}

std::optional<int> WheelOfFortuneSave::GetIndexReward() const {
    if (WheelTime >= AmountTimeWillBeSpecial && IsHasTimeLimitSpecialReward()) return RewardSpecialID;
    std::vector<int> weights;
    for (auto& row : Base::WheelOfFortuneTable) {
        int bonus = row.Id == RewardSpecialID ? 1 : 0;  // the weight of the grand prize is one higher than in the table
        weights.push_back(CanWinPrize(row.Id) ? Dictionary.at(row.Id).Change + bonus : 0);
    }
    if (std::ranges::none_of(weights, [](int weight) { return weight > 0; })) return {};
    return MathHelper::RandomWeightedIndex(weights);
}

void WheelOfFortuneSave::UpdatePrizeWeights(int wonPrizeId) {
    if (Base::WheelOfFortuneTable[wonPrizeId].BonusChange != 0) ResetChangeItem(wonPrizeId);
    else PlusChangeOfItem();
}

void WheelOfFortuneSave::ApplySpinResult(int wonPrizeId) {
    UpdatePrizeWeights(wonPrizeId);
    if (wonPrizeId == RewardSpecialID) WheelTime = 0;
    SubtractCoin(wonPrizeId);
    Save::MarkRecordsChanged();
}

// Updates all prizes with a growing weight after a spin that has won none of them. A weight increases after a certain
// number of such spins.
void WheelOfFortuneSave::PlusChangeOfItem() {
    for (auto& row : Base::WheelOfFortuneTable) {
        if (row.BonusChange == 0) continue;
        WheelOfFortuneItemSave& place = Dictionary[row.Id];
        place.TimeNoSpinned++;
        if (place.TimeNoSpinned >= row.BonusAfter) place.ResetBonusChange(place.Change + row.BonusChange);
    }
}

bool WheelOfFortuneSave::CanRefillPrizes() const {
    return std::ranges::any_of(Base::WheelOfFortuneTable,
                               [this](auto& row) { return Dictionary.at(row.Id).Limit < row.Limit; });
}

int WheelOfFortuneSave::GetPrizeRefillCost() const { return ResetLimitTime > 0 ? Tuning().DiamondToReset : 0; }

void WheelOfFortuneSave::RefillPrizes() {
    for (auto& row : Base::WheelOfFortuneTable) Dictionary[row.Id].ResetLimit(row.Limit);
    ResetLimitTime++;
    Save::MarkRecordsChanged();
}

void WheelOfFortuneSave::AddMissingPrizes() {
    for (auto& row : Base::WheelOfFortuneTable)
        Dictionary.try_emplace(row.Id, WheelOfFortuneItemSave{0, row.Change, row.Limit, row.Change, row.Limit});
}

void WheelOfFortuneSave::Fix() {
    AddMissingPrizes();
    for (auto& row : Base::WheelOfFortuneTable) Dictionary[row.Id].UpdateWeightAndLimit(row);
    Save::WheelOfFortuneMissionSave.GetDataBingoMission();
    Save::WheelOfFortunePackageSave.GetDataPizzaPackage();
}
