// The wheel of fortune: its prizes and their chances. Each prize has a weight, which determines how likely it is. Some
// weights grow with each spin that wins none of these prizes.
#include "save/events/Wheel.h"

#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Tuning.h"

WheelOfFortuneSave Save::WheelOfFortuneSave;
WheelOfFortuneMissionSave Save::WheelOfFortuneMissionSave;
WheelOfFortunePackageSave Save::WheelOfFortunePackageSave;
WheelOfFortuneBonusCoinCollectionSave Save::WheelOfFortuneBonusCoinCollectionSave;

namespace {
bool HasGrowingWeight(const WheelOfFortuneEntity& tableRow) { return tableRow.BonusChange != 0; }

// Returns a weight or a limit for a changed table. Keeps how much the player's value differs from the previous table.
int AdaptToTable(int currentValue, int previousTableValue, int tableValue) {
    const bool wasTableReadBefore = previousTableValue >= 0;
    return wasTableReadBefore ? std::max(currentValue + tableValue - previousTableValue, 0) : currentValue;
}
}  // namespace

void WheelOfFortuneSave::ResetEvent() {
    WheelTime = 0;
    CoinWheelOfFortune = 0;
    Save::WheelOfFortuneMissionSave.ResetMission();
    Save::WheelOfFortunePackageSave.ResetPackage();
    Dictionary.clear();
    AddMissingPrizes();
    Save::MarkRecordsChanged();
}

void WheelOfFortuneSave::PlusCoinWheel(int coinsToAdd) {
    CoinWheelOfFortune += coinsToAdd;
    On::OnChangeCoinFortune.Post();
}

bool WheelOfFortuneSave::IsHasTimeLimitSpecialReward() const {
    const WheelOfFortuneItemSave* grandPrize = FindValue(Dictionary, RewardSpecialID);
    return grandPrize && grandPrize->Limit > 0;
}

bool WheelOfFortuneSave::CanWinPrize(int prizeId) const {
    const bool isUnlimited = Base::WheelOfFortuneTable[prizeId].Limit <= 0;
    return isUnlimited || Dictionary.at(prizeId).Limit > 0;
}

int WheelOfFortuneSave::GetPrizeWeight(int prizeId) const {
    if (!CanWinPrize(prizeId)) return 0;
    const int weight = Dictionary.at(prizeId).Change;
    // The grand prize is a little more likely than its weight in the table says.
    return prizeId == RewardSpecialID ? weight + 1 : weight;
}

std::optional<int> WheelOfFortuneSave::GetIndexReward() const {
    const bool isGrandPrizeGuaranteed = WheelTime >= AmountTimeWillBeSpecial && IsHasTimeLimitSpecialReward();
    if (isGrandPrizeGuaranteed) return RewardSpecialID;
    std::vector<int> weights;
    for (const WheelOfFortuneEntity& prize : Base::WheelOfFortuneTable) weights.push_back(GetPrizeWeight(prize.Id));
    const bool canWinAnyPrize = std::ranges::any_of(weights, [](int weight) { return weight > 0; });
    if (!canWinAnyPrize) return {};
    return MathHelper::RandomWeightedIndex(weights);
}

void WheelOfFortuneSave::ApplySpinResult(int wonPrizeId) {
    UpdatePrizeWeights(wonPrizeId);
    if (wonPrizeId == RewardSpecialID) WheelTime = 0;
    SubtractCoin(wonPrizeId);
    Save::MarkRecordsChanged();
}

void WheelOfFortuneSave::UpdatePrizeWeights(int wonPrizeId) {
    if (HasGrowingWeight(Base::WheelOfFortuneTable[wonPrizeId])) ResetChangeItem(wonPrizeId);
    else PlusChangeOfItem();
}

void WheelOfFortuneSave::ResetChangeItem(int wonPrizeId) {
    Dictionary[wonPrizeId].ResetBonusChange(Base::WheelOfFortuneTable[wonPrizeId].Change);
}

void WheelOfFortuneSave::PlusChangeOfItem() {
    for (const WheelOfFortuneEntity& tableRow : Base::WheelOfFortuneTable) {
        if (!HasGrowingWeight(tableRow)) continue;
        WheelOfFortuneItemSave& prize = Dictionary[tableRow.Id];
        prize.TimeNoSpinned++;
        const bool shouldWeightGrow = prize.TimeNoSpinned >= tableRow.BonusAfter;
        if (shouldWeightGrow) prize.ResetBonusChange(prize.Change + tableRow.BonusChange);
    }
}

void WheelOfFortuneSave::SubtractCoin(int wonPrizeId) {
    const WheelOfFortuneEntity* prize = Base::WheelOfFortuneTable.Find(wonPrizeId);
    const bool isLimited = prize && prize->Limit > 0;
    if (isLimited) Dictionary[wonPrizeId].Limit--;
    WheelTime++;
    PlusCoinWheel(-1);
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
    for (const WheelOfFortuneEntity& tableRow : Base::WheelOfFortuneTable) {
        const WheelOfFortuneItemSave newPrize{.Change = tableRow.Change,
                                              .Limit = tableRow.Limit,
                                              .TableWeight = tableRow.Change,
                                              .TableLimit = tableRow.Limit};
        Dictionary.try_emplace(tableRow.Id, newPrize);
    }
}

// Adapts prizes, missions and packages to the current tables.
void WheelOfFortuneSave::Fix() {
    AddMissingPrizes();
    for (const WheelOfFortuneEntity& tableRow : Base::WheelOfFortuneTable) {
        WheelOfFortuneItemSave& prize = Dictionary[tableRow.Id];
        prize.Change = AdaptToTable(prize.Change, prize.TableWeight, tableRow.Change);
        prize.Limit = AdaptToTable(prize.Limit, prize.TableLimit, tableRow.Limit);
        prize.TableWeight = tableRow.Change;
        prize.TableLimit = tableRow.Limit;
    }
    Save::WheelOfFortuneMissionSave.AddMissingMissions();
    Save::WheelOfFortunePackageSave.AddMissingPackages();
}
