// The player's bingo card and its milestones: rewards for certain numbers of draws. BingoDraw.cpp draws the numbers.
#include "save/events/Bingo.h"

#include "framework/Draws.h"
#include "save/Loot.h"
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

void BingoSave::ResetValue() {
    const bool isCardUsed = std::ranges::any_of(BingoItems, &BingoItemSave::IsDrawn);
    if (isCardUsed) BingoItems.clear();
    InitializeBingoData();
    NumberMilestone = 0;
    ResetEntries(Milestones);
    columnClaimed.clear();
    rowClaimed.clear();
    IsClaimedUpLeftToDownRightDiagonal = false;
    IsClaimedUpRightToDownLeftDiagonal = false;
}

void BingoSave::InitializeBingoData() {
    std::vector<BingoItemSave> validCells;
    for (const BingoItemSave& cell : BingoItems) {
        const bool isInRange = cell.Id >= 1 && cell.Id <= MaxNumberValue;
        const bool isDuplicate = FindEntry(validCells, cell.Id) != nullptr;
        if (isInRange && !isDuplicate) validCells.push_back(cell);
    }
    BingoItems = validCells;

    std::vector<int> missingNumbers;
    for (int number = 1; number <= MaxNumberValue; number++)
        if (!GetBingo(number)) missingNumbers.push_back(number);
    MathExtension::Shuffle(missingNumbers, GetPurchaseRandomStream());
    for (int number : missingNumbers) BingoItems.push_back({.Id = number});
}

std::vector<int> BingoSave::GetRemainingCellIndices() const {
    std::vector<int> undrawnCells;
    for (int cellIndex = 0; cellIndex < int(BingoItems.size()); cellIndex++)
        if (!BingoItems[cellIndex].IsDrawn()) undrawnCells.push_back(cellIndex);
    return undrawnCells;
}

void BingoSave::PayForDraws(int drawCount) {
    uint64_t& tickets = Save::User.Currency[CurrencyType::BingoTicket];
    NumberMilestone += drawCount;
    tickets -= std::min(tickets, uint64_t(drawCount));
    On::ChangeCurrency.Post(CurrencyType::BingoTicket);
    On::PlusMilestone.Post();
}

void BingoSave::MarkAsDrawn(int number) {
    if (BingoItemSave* cell = GetBingo(number)) {
        cell->ISClaimed = true;
        cell->Maked = number;
    }
    Save::MarkRecordsChanged();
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

// Adapts the card, milestones, missions and packages to the current tables.
void BingoSave::Fix() {
    Save::MissionBingoSave.AddMissingMissions();
    Save::PackageBingoSave.AddMissingPackages();
    InitializeBingoData();
    std::erase_if(Milestones,
                  [](const BingoMilestoneRewardSave& milestone) { return !FindMilestoneRow(milestone.Id); });
    AddMissingEntries(Milestones, Base::BingoMilestoneRewardTable);
}
