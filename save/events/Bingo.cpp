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
    if (std::ranges::any_of(BingoItems, &BingoItemSave::ISClaimed)) BingoItems.clear();
    NumberMilestone = 0;
    rowClaimed.clear();
    columnClaimed.clear();
    IsClaimedUpRightToDownLeftDiagonal = IsClaimedUpLeftToDownRightDiagonal = false;
    ResetEntries(Milestones);
}

void BingoSave::Reset() {
    Save::MissionBingoSave.ResetMission();
    Save::PackageBingoSave.ResetPackage();
    Save::User.Currency[CurrencyType::BingoTicket] = 0;
    ResetValue();
    StackSave(30);
}

void BingoSave::ResetValue() {
    ClearCard();
    InitializeBingoData();
}

void BingoSave::InitializeBingoData() {
    std::set<int> existing;
    auto isInvalidOrDuplicate = [&existing](const BingoItemSave& cell) {
        const bool isValid = cell.Id >= 1 && cell.Id <= MaxNumberValue;
        return !isValid || !existing.insert(cell.Id).second;
    };
    std::erase_if(BingoItems, isInvalidOrDuplicate);
    std::vector<int> numbers;
    for (int number = 1; number <= MaxNumberValue; number++)
        if (!existing.contains(number)) numbers.push_back(number);
    if (numbers.empty()) return;
    MathExtension::Shuffle(numbers, GetPurchaseRandom());
    for (int number : numbers) BingoItems.push_back({number});
}

std::vector<int> BingoSave::GetUndrawnCellIndices() const {
    std::vector<int> open;
    for (int cell = 0; cell < int(BingoItems.size()); cell++)
        if (!BingoItems[cell].ISClaimed) open.push_back(cell);
    return open;
}

bool BingoSave::HaveRewardNeedToClaim() const {
    return !std::ranges::all_of(Milestones, &BingoMilestoneRewardSave::IsClaimed);
}

void BingoSave::GetBingoItem(int drawnNumber) {
    if (auto* cell = GetBingo(drawnNumber)) {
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
    auto* milestone = GetMilestone(milestoneId);
    if (!milestone || milestone->IsClaimed) return {};
    milestone->IsClaimed = true;
    std::vector<LootData> rewards;
    for (auto& row : Base::BingoMilestoneRewardTable)
        if (row.Id == milestoneId) rewards = Utils::DetermineFinalRewards(row.Reward);
    Utils::Loot(rewards, "Bingo Milestone");
    On::ClaimMilestone.Post();
    return rewards;
}

void BingoSave::GrantUnclaimedMilestoneRewards() {
    std::vector<LootData> rewards;
    for (auto& row : Base::BingoMilestoneRewardTable) {
        auto* milestone = GetMilestone(row.Id);
        if (!milestone || milestone->IsClaimed || NumberMilestone < row.Value) continue;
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
        return std::ranges::find(Base::BingoMilestoneRewardTable, milestone.Id, &BingoMilestoneRewardEntity::Id) ==
               Base::BingoMilestoneRewardTable.end();
    });
    AddMissingEntries(Milestones, Base::BingoMilestoneRewardTable);
}
