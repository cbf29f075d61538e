#include "save/events/Wheel.h"

#include "framework/Draws.h"
#include "save/Tuning.h"

WheelOfFortuneSave Save::WheelOfFortuneSave;
WheelOfFortuneMissionSave Save::WheelOfFortuneMissionSave;
WheelOfFortunePackageSave Save::WheelOfFortunePackageSave;
WheelOfFortuneBonusCoinCollectionSave Save::WheelOfFortuneBonusCoinCollectionSave;

void WheelOfFortuneItemSave::UpdateFromTable(const WheelOfFortuneEntity& row) {
    auto applyChange = [](int& current, int& previousTableValue, int tableValue) {
        if (previousTableValue >= 0) current = std::max(current + tableValue - previousTableValue, 0);
        previousTableValue = tableValue;
    };
    applyChange(Change, FirstChange, row.Change);
    applyChange(Limit, FullLimit, row.Limit);
}

void WheelOfFortuneSave::ResetEvent() {
    WheelTime = 0;
    CoinWheelOfFortune = 0;
    Save::WheelOfFortuneMissionSave.ResetMission();
    Save::WheelOfFortunePackageSave.ResetPackage();
    Dictionary.clear();
    AddMissingPlaces();
    Save::MarkChanged();
}

void WheelOfFortuneSave::PlusCoinWheel(int value) {
    CoinWheelOfFortune += value;
    On::OnChangeCoinFortune.Post();
}

void WheelOfFortuneSave::SubtractCoin(int place) {
    if (auto* row = Base::WheelOfFortuneTable.Find(place); row && row->Limit > 0) Dictionary[place].Limit--;
    WheelTime++;
    PlusCoinWheel(-1);
}

void WheelOfFortuneSave::ResetChangeItem(int place) {
    Dictionary[place].ResetBonusChange(Base::WheelOfFortuneTable[place].Change);
}

bool WheelOfFortuneSave::IsHasTimeLimitSpecialReward() const {
    auto* special = FindValue(Dictionary, RewardSpecialID);
    return special && special->Limit > 0;
}

bool WheelOfFortuneSave::CanWin(int place) const {
    return Base::WheelOfFortuneTable[place].Limit <= 0 || Dictionary.at(place).Limit > 0;
}

std::optional<int> WheelOfFortuneSave::GetIndexReward() const {
    if (WheelTime >= AmountTimeWillBeSpecial && IsHasTimeLimitSpecialReward()) return RewardSpecialID;
    std::vector<int> weights;
    for (auto& row : Base::WheelOfFortuneTable) {
        int bonus = row.Id == RewardSpecialID ? 1 : 0;  // the weight of the grand prize is one higher than in the table
        weights.push_back(CanWin(row.Id) ? Dictionary.at(row.Id).Change + bonus : 0);
    }
    if (std::ranges::none_of(weights, [](int weight) { return weight > 0; })) return {};
    return MathHelper::RandomWeightedIndex(weights);
}

void WheelOfFortuneSave::UpdateOdds(int place) {
    if (Base::WheelOfFortuneTable[place].BonusChange != 0) ResetChangeItem(place);
    else PlusChangeOfItem();
}

void WheelOfFortuneSave::CountSpin(int place) {
    UpdateOdds(place);
    if (place == RewardSpecialID) WheelTime = 0;
    SubtractCoin(place);
    Save::MarkChanged();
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

bool WheelOfFortuneSave::CanRefill() const {
    return std::ranges::any_of(Base::WheelOfFortuneTable,
                               [this](auto& row) { return Dictionary.at(row.Id).Limit < row.Limit; });
}

int WheelOfFortuneSave::GetRefillPrice() const { return ResetLimitTime > 0 ? Tuning().DiamondToReset : 0; }

void WheelOfFortuneSave::Refill() {
    for (auto& row : Base::WheelOfFortuneTable) Dictionary[row.Id].ResetLimit(row.Limit);
    ResetLimitTime++;
    Save::MarkChanged();
}

void WheelOfFortuneSave::AddMissingPlaces() {
    for (auto& row : Base::WheelOfFortuneTable)
        Dictionary.try_emplace(row.Id, WheelOfFortuneItemSave{0, row.Change, row.Limit, row.Change, row.Limit});
}

void WheelOfFortuneSave::Fix() {
    AddMissingPlaces();
    for (auto& row : Base::WheelOfFortuneTable) Dictionary[row.Id].UpdateFromTable(row);
    Save::WheelOfFortuneMissionSave.GetDataBingoMission();
    Save::WheelOfFortunePackageSave.GetDataPizzaPackage();
}
