// The player's bingo card and its rewards, followed by the definition of the bingo event.
#include "save/events/Bingo.h"

#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Loot.h"
#include "save/events/DefineEvent.h"
#include "save/player/User.h"

BingoSave Save::Bingo;
MissionBingoSave Save::MissionBingoSave;
PackageBingoSave Save::PackageBingoSave;

namespace {
const BingoMilestoneRewardEntity* FindMilestoneRow(int milestoneId) {
    const auto& tableRows = Base::BingoMilestoneRewardTable;
    const auto found = std::ranges::find(tableRows, milestoneId, &BingoMilestoneRewardEntity::Id);
    return found == tableRows.end() ? nullptr : &*found;
}
}  // namespace

void BingoSave::Reset() {
    constexpr float minSaveInterval = 30;  // seconds
    Save::MissionBingoSave.ResetMission();
    Save::PackageBingoSave.ResetPackage();
    Save::User.Currency[CurrencyType::BingoTicket] = 0;
    ResetValue();
    StackSave(minSaveInterval);
}

// Creates a new card if the player has drawn any number. Otherwise, keeps the card.
void BingoSave::ReplaceUsedCard() {
    const bool isCardUsed = std::ranges::any_of(BingoItems, &BingoItemSave::IsDrawn);
    if (isCardUsed) BingoItems.clear();
    InitializeBingoData();
}

void BingoSave::ResetValue() {
    ReplaceUsedCard();
    NumberMilestone = 0;
    ResetEntries(Milestones);
    rowClaimed.clear();
    columnClaimed.clear();
    IsClaimedUpRightToDownLeftDiagonal = false;
    IsClaimedUpLeftToDownRightDiagonal = false;
}

void BingoSave::InitializeBingoData() {
    RemoveInvalidCells();
    AddMissingCells();
}

// Removes all cells whose number is out of range or already on the card.
void BingoSave::RemoveInvalidCells() {
    std::vector<BingoItemSave> validCells;
    for (const BingoItemSave& cell : BingoItems) {
        const bool isInRange = cell.Id >= 1 && cell.Id <= MaxNumberValue;
        const bool isDuplicate = FindEntry(validCells, cell.Id) != nullptr;
        if (isInRange && !isDuplicate) validCells.push_back(cell);
    }
    BingoItems = validCells;
}

void BingoSave::AddMissingCells() {
    std::vector<int> missingNumbers;
    for (int number = 1; number <= MaxNumberValue; number++)
        if (!GetBingo(number)) missingNumbers.push_back(number);
    MathExtension::Shuffle(missingNumbers, GetPurchaseRandomStream());
    for (int number : missingNumbers) BingoItems.push_back({.Id = number});
}

std::vector<int> BingoSave::GetRemainingCellIndices() const {
    std::vector<int> undrawnCells;
    for (int cellIndex = 0; cellIndex < int(BingoItems.size()); cellIndex++) {
        if (!BingoItems[cellIndex].IsDrawn()) undrawnCells.push_back(cellIndex);
    }
    return undrawnCells;
}

bool BingoSave::HaveRewardNeedToClaim() const {
    return !std::ranges::all_of(Milestones, &BingoMilestoneRewardSave::IsClaimed);
}

void BingoSave::GetBingoItem(int numberToMark) {
    if (BingoItemSave* cell = GetBingo(numberToMark)) {
        cell->ISClaimed = true;
        cell->Maked = numberToMark;
    }
    Save::MarkRecordsChanged();
}

void BingoSave::PlusMilestone(int drawsToAdd) {
    uint64_t& tickets = Save::User.Currency[CurrencyType::BingoTicket];
    NumberMilestone += drawsToAdd;
    tickets -= std::min(tickets, uint64_t(drawsToAdd));
    On::ChangeCurrency.Post(CurrencyType::BingoTicket);
    On::PlusMilestone.Post();
}

void BingoSave::ADDRowClaimed(int rowIndex) {
    rowClaimed.push_back(rowIndex);
    Save::MarkRecordsChanged();
}

void BingoSave::ADDColumnClaimed(int columnIndex) {
    columnClaimed.push_back(columnIndex);
    Save::MarkRecordsChanged();
}

void BingoSave::ClaimUpLeftToDownRightDiagonal() {
    IsClaimedUpLeftToDownRightDiagonal = true;
    Save::MarkRecordsChanged();
}

void BingoSave::ClaimUpRightToDownLeftDiagonal() {
    IsClaimedUpRightToDownLeftDiagonal = true;
    Save::MarkRecordsChanged();
}

std::vector<LootData> BingoSave::ClaimMilestone(int milestoneId) {
    BingoMilestoneRewardSave* milestone = GetMilestone(milestoneId);
    const BingoMilestoneRewardEntity* tableRow = FindMilestoneRow(milestoneId);
    if (!milestone || !tableRow || milestone->IsClaimed) return {};
    milestone->IsClaimed = true;
    const std::vector<LootData> rewards = Utils::RollRewardsWithoutDuplicates(tableRow->Reward);
    Utils::Loot(rewards, "Bingo Milestone");
    On::ClaimMilestone.Post();
    return rewards;
}

void BingoSave::GrantUnclaimedMilestoneRewards() {
    std::vector<LootData> rewards;
    for (const BingoMilestoneRewardEntity& row : Base::BingoMilestoneRewardTable) {
        BingoMilestoneRewardSave* milestone = GetMilestone(row.Id);
        const bool isReached = NumberMilestone >= row.Value;
        if (!isReached || !milestone || milestone->IsClaimed) continue;
        milestone->IsClaimed = true;
        rewards.insert(rewards.end(), row.Reward.begin(), row.Reward.end());
    }
    Utils::GrantUnclaimedRewards(rewards);
}

void BingoSave::Fix() {
    Save::MissionBingoSave.GetDataBingoMission();
    Save::PackageBingoSave.GetDataPizzaPackage();
    InitializeBingoData();
    std::erase_if(Milestones,
                  [](const BingoMilestoneRewardSave& milestone) { return !FindMilestoneRow(milestone.Id); });
    AddMissingEntries(Milestones, Base::BingoMilestoneRewardTable);
}

namespace {
void RecordPackagePurchase(int packageId) {
    Save::PackageBingoSave.BuyPackage(packageId);
    PostPackageBought(packageId);
}

void GrantReachedRewards() {
    GrantMissionRewards(Save::MissionBingoSave, Base::BingoMissionTable);
    Save::Bingo.GrantUnclaimedMilestoneRewards();
}
}  // namespace

EventDefinition DefineBingo() {
    return {.Id = GameEvent::Bingo,
            .Announcement = {{.Start = {.Name = "time_start_bingo_event", .Default = "2023-09-20 00:00"},
                              .End = {.Name = "time_end_bingo_event", .Default = "2023-10-25 06:00"}}},
            .ActionCounters = CreateCommonActionCounters(Save::MissionBingoSave, &MissionBingoSave::StackMission),
            .Token = LootData(CurrencyData{.Type = CurrencyType::BingoTicket}),
            .AddToken = [](int tickets) { Save::User.Currency[CurrencyType::BingoTicket] += tickets; },
            .GetTokenCount = [] { return int(Save::User.Currency[CurrencyType::BingoTicket]); },
            .Packages = {.Rows = &Base::BingoPackageTable,
                         .Source = "Bingo Package",
                         .RecordPurchase = RecordPackagePurchase},
            .PeriodRecords = {RECORD(BingoSave, Bingo, .StorageKey = "Bingo", .CloudName = "Bingo"),
                              RECORD(MissionBingoSave, MissionBingoSave, .StorageKey = "BingoMission",
                                     .CloudName = "BingoMission"),
                              RECORD(PackageBingoSave, PackageBingoSave, .StorageKey = "PackageBingo",
                                     .CloudName = "PackageBingo")},
            .GrantReachedRewards = GrantReachedRewards,
            .ResetPeriodData = [] { Save::Bingo.Reset(); }};
}
