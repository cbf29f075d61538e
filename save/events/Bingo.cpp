#include "save/events/Bingo.h"

#include <set>

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/player/User.h"

BingoSave Save::Bingo;
MissionBingoSave Save::MissionBingoSave;
PackageBingoSave Save::PackageBingoSave;

void BingoSave::ClearCard() {
    // Keep a card without drawn numbers, because it is as random as a new one.
    const bool hasDrawnNumbers = std::ranges::any_of(BingoItems, &BingoItemSave::ISClaimed);
    if (hasDrawnNumbers) BingoItems.clear();
    NumberMilestone = 0;
    rowClaimed.clear();
    columnClaimed.clear();
    IsClaimedUpRightToDownLeftDiagonal = false;
    IsClaimedUpLeftToDownRightDiagonal = false;
    ResetEntries(Milestones);
}

void BingoSave::Reset() {
    constexpr float minSaveInterval = 30;  // seconds
    Save::MissionBingoSave.ResetMission();
    Save::PackageBingoSave.ResetPackage();
    Save::User.Currency[CurrencyType::BingoTicket] = 0;
    ResetValue();
    StackSave(minSaveInterval);
}

void BingoSave::ResetValue() {
    ClearCard();
    InitializeBingoData();
}

void BingoSave::InitializeBingoData() {
    std::set<int> existingNumbers;
    std::erase_if(BingoItems, [&existingNumbers](const BingoItemSave& cell) {
        const bool isValid = cell.Id >= 1 && cell.Id <= MaxNumberValue;
        const bool isDuplicate = !existingNumbers.insert(cell.Id).second;
        return !isValid || isDuplicate;
    });
    std::vector<int> missingNumbers;
    for (int number = 1; number <= MaxNumberValue; number++)
        if (!existingNumbers.contains(number)) missingNumbers.push_back(number);
    if (missingNumbers.empty()) return;
    MathExtension::Shuffle(missingNumbers, GetPurchaseRandom());
    for (int number : missingNumbers) BingoItems.push_back({.Id = number});
}

std::vector<int> BingoSave::GetUndrawnCellIndices() const {
    std::vector<int> undrawnCells;
    for (int cellIndex = 0; cellIndex < int(BingoItems.size()); cellIndex++) {
        const bool isDrawn = BingoItems[cellIndex].ISClaimed;
        if (!isDrawn) undrawnCells.push_back(cellIndex);
    }
    return undrawnCells;
}

bool BingoSave::HaveRewardNeedToClaim() const {
    return !std::ranges::all_of(Milestones, &BingoMilestoneRewardSave::IsClaimed);
}

void BingoSave::GetBingoItem(int drawnNumber) {
    if (BingoItemSave* cell = GetBingo(drawnNumber)) {
        cell->ISClaimed = true;
        cell->Maked = drawnNumber;
    }
    Save::MarkRecordsChanged();
}

void BingoSave::PlusMilestone(int drawCount) {
    uint64_t& tickets = Save::User.Currency[CurrencyType::BingoTicket];
    NumberMilestone += drawCount;
    tickets -= std::min(tickets, uint64_t(drawCount));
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
    if (!milestone || milestone->IsClaimed) return {};
    milestone->IsClaimed = true;
    std::vector<LootData> rewards;
    for (const BingoMilestoneRewardEntity& row : Base::BingoMilestoneRewardTable)
        if (row.Id == milestoneId) rewards = Utils::DetermineFinalRewards(row.Reward);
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
    std::erase_if(Milestones, [](const BingoMilestoneRewardSave& milestone) {
        return std::ranges::count(Base::BingoMilestoneRewardTable, milestone.Id, &BingoMilestoneRewardEntity::Id) == 0;
    });
    AddMissingEntries(Milestones, Base::BingoMilestoneRewardTable);
}
