// The wheel of fortune with its prizes and their chances, followed by the definition of this event.
#include "save/events/Wheel.h"

#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/events/DefineEvent.h"

WheelOfFortuneSave Save::WheelOfFortuneSave;
WheelOfFortuneMissionSave Save::WheelOfFortuneMissionSave;
WheelOfFortunePackageSave Save::WheelOfFortunePackageSave;
WheelOfFortuneBonusCoinCollectionSave Save::WheelOfFortuneBonusCoinCollectionSave;

void WheelOfFortuneItemSave::CountSpinWithoutWin(const WheelOfFortuneEntity& tableRow) {
    TimeNoSpinned++;
    const bool shouldWeightGrow = TimeNoSpinned >= tableRow.BonusAfter;
    if (shouldWeightGrow) ResetBonusChange(Change + tableRow.BonusChange);
}

void WheelOfFortuneItemSave::UpdateWeightAndLimit(const WheelOfFortuneEntity& tableRow) {
    auto applyTableChange = [](int& currentValue, int& previousTableValue, int tableValue) {
        const bool wasTableReadBefore = previousTableValue >= 0;
        if (wasTableReadBefore) currentValue = std::max(currentValue + tableValue - previousTableValue, 0);
        previousTableValue = tableValue;
    };
    applyTableChange(Change, FirstChange, tableRow.Change);
    applyTableChange(Limit, FullLimit, tableRow.Limit);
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

void WheelOfFortuneSave::PlusCoinWheel(int coinsToAdd) {
    CoinWheelOfFortune += coinsToAdd;
    On::OnChangeCoinFortune.Post();
}

void WheelOfFortuneSave::SubtractCoin(int wonPrizeId) {
    const WheelOfFortuneEntity* prize = Base::WheelOfFortuneTable.Find(wonPrizeId);
    const bool isLimited = prize && prize->Limit > 0;
    if (isLimited) Dictionary[wonPrizeId].Limit--;
    WheelTime++;
    PlusCoinWheel(-1);
}

void WheelOfFortuneSave::ResetChangeItem(int wonPrizeId) {
    Dictionary[wonPrizeId].ResetBonusChange(Base::WheelOfFortuneTable[wonPrizeId].Change);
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

void WheelOfFortuneSave::UpdatePrizeWeights(int wonPrizeId) {
    const bool hasGrowingWeight = Base::WheelOfFortuneTable[wonPrizeId].BonusChange != 0;
    if (hasGrowingWeight) ResetChangeItem(wonPrizeId);
    else PlusChangeOfItem();
}

void WheelOfFortuneSave::ApplySpinResult(int wonPrizeId) {
    UpdatePrizeWeights(wonPrizeId);
    if (wonPrizeId == RewardSpecialID) WheelTime = 0;
    SubtractCoin(wonPrizeId);
    Save::MarkRecordsChanged();
}

void WheelOfFortuneSave::PlusChangeOfItem() {
    for (const WheelOfFortuneEntity& tableRow : Base::WheelOfFortuneTable) {
        const bool hasGrowingWeight = tableRow.BonusChange != 0;
        if (hasGrowingWeight) Dictionary[tableRow.Id].CountSpinWithoutWin(tableRow);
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
    for (const WheelOfFortuneEntity& tableRow : Base::WheelOfFortuneTable) {
        const WheelOfFortuneItemSave newPrize{.Change = tableRow.Change,
                                              .Limit = tableRow.Limit,
                                              .FirstChange = tableRow.Change,
                                              .FullLimit = tableRow.Limit};
        Dictionary.try_emplace(tableRow.Id, newPrize);
    }
}

void WheelOfFortuneSave::Fix() {
    AddMissingPrizes();
    for (auto& row : Base::WheelOfFortuneTable) Dictionary[row.Id].UpdateWeightAndLimit(row);
    Save::WheelOfFortuneMissionSave.GetDataBingoMission();
    Save::WheelOfFortunePackageSave.GetDataPizzaPackage();
}

namespace {
void RecordPackagePurchase(int packageId) {
    Save::WheelOfFortunePackageSave.BuyPackage(packageId);
    PostPackageBought(packageId);
    On::OnChangeCoinFortune.Post();
}
}  // namespace

EventDefinition DefineWheel() {
    return {
        .Id = GameEvent::Wheel,
        .Announcement = {{.Start = {.Name = "time_start_wheel_event", .Default = "2023-09-20 00:00"},
                          .End = {.Name = "time_end_wheel_event", .Default = "2023-10-25 06:00"}}},
        .ActionCounters =
            CreateCommonActionCounters(Save::WheelOfFortuneMissionSave, &WheelOfFortuneMissionSave::StackMission),
        .Token = LootData(WheelOfFortuneCoin),
        .AddToken = [](int coins) { Save::WheelOfFortuneSave.PlusCoinWheel(coins); },
        .GetTokenCount = [] { return Save::WheelOfFortuneSave.CoinWheelOfFortune; },
        .Packages = {.Rows = &Base::WheelOfFortunePackageTable,
                     .Source = "Wheel Package",
                     .RecordPurchase = RecordPackagePurchase},
        .PeriodRecords = {RECORD(WheelOfFortuneSave, WheelOfFortuneSave, .StorageKey = "WheelOfFortuneEvent",
                                 .CloudName = "WheelOfFortune"),
                          RECORD(WheelOfFortuneMissionSave, WheelOfFortuneMissionSave,
                                 .StorageKey = "WheelOfFortuneMission", .CloudName = "WheelOfFortuneMission"),
                          RECORD(WheelOfFortunePackageSave, WheelOfFortunePackageSave, .StorageKey = "PackageWheel",
                                 .CloudName = "WheelOfFortunePackage")},
        .PersistentRecords = {RECORD(WheelOfFortuneBonusCoinCollectionSave, WheelOfFortuneBonusCoinCollectionSave,
                                     .StorageKey = "BonusCoinWheel", .CloudName = "WheelOfFortuneBonusCoinCollection")},
        .GrantReachedRewards =
            [] { GrantMissionRewards(Save::WheelOfFortuneMissionSave, Base::WheelOfFortuneMissionTable); },
        .ResetPeriodData = [] { Save::WheelOfFortuneSave.ResetEvent(); }};
}
