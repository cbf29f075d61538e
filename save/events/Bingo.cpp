// The player's bingo card: 25 numbers in random order. Milestones are rewards for certain numbers of draws.
// BingoLines.cpp contains the completed lines, and BingoDraw.cpp draws the numbers.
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

void BingoSave::StartNewEvent() {
    constexpr float minSaveInterval = 30;  // seconds
    Save::MissionBingoSave.ResetMission();
    Save::PackageBingoSave.ResetPackage();
    Save::User.Currency[CurrencyType::BingoTicket] = 0;
    StartNewCard();
    StackSave(minSaveInterval);
}

void BingoSave::StartNewCard() {
    const bool isCardUsed = std::ranges::any_of(BingoItems, &BingoItemSave::IsDrawn);
    if (isCardUsed) BingoItems.clear();  // an unused card is as good as a new one
    CompleteCard();
    DrawCount() = 0;
    ResetEntries(Milestones);
    ResetClaimedLines();
}

void BingoSave::CompleteCard() {
    RemoveInvalidCells();
    AddMissingNumbers();
}

// Removes cells with impossible numbers, and cells that repeat the number of an earlier cell.
void BingoSave::RemoveInvalidCells() {
    std::vector<BingoItemSave> validCells;
    for (const BingoItemSave& cell : BingoItems) {
        const bool isInRange = cell.Id >= 1 && cell.Id <= MaxNumberValue;
        const bool isDuplicate = FindEntry(validCells, cell.Id) != nullptr;
        if (isInRange && !isDuplicate) validCells.push_back(cell);
    }
    BingoItems = validCells;
}

void BingoSave::AddMissingNumbers() {
    std::vector<int> missingNumbers;
    for (int number = 1; number <= MaxNumberValue; number++)
        if (!FindCell(number)) missingNumbers.push_back(number);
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
    DrawCount() += drawCount;
    Save::User.SubtractCurrency(CurrencyType::BingoTicket, uint64_t(drawCount));
    On::PlusMilestone.Post();
}

void BingoSave::MarkAsDrawn(int number) {
    if (BingoItemSave* cell = FindCell(number)) cell->MarkAsDrawn();
    Save::MarkRecordsChanged();
}

bool BingoSave::TryMarkAsClaimed(const BingoMilestoneRewardEntity& milestone) {
    BingoMilestoneRewardSave* storedMilestone = GetMilestone(milestone.Id);
    const bool isReached = DrawCount() >= milestone.Value;
    if (!isReached || !storedMilestone || storedMilestone->IsClaimed) return false;
    storedMilestone->IsClaimed = true;
    return true;
}

std::vector<LootData> BingoSave::ClaimMilestone(int milestoneId) {
    const BingoMilestoneRewardEntity* milestone = FindMilestoneRow(milestoneId);
    if (!milestone || !TryMarkAsClaimed(*milestone)) return {};
    const std::vector<LootData> rewards = Utils::RollRewardsWithoutDuplicates(milestone->Reward);
    Utils::Loot(rewards, "Bingo Milestone");
    On::ClaimMilestone.Post();
    return rewards;
}

void BingoSave::GrantUnclaimedMilestoneRewards() {
    std::vector<LootData> rewards;
    for (const BingoMilestoneRewardEntity& milestone : Base::BingoMilestoneRewardTable)
        if (TryMarkAsClaimed(milestone)) std::ranges::copy(milestone.Reward, std::back_inserter(rewards));
    Utils::GrantUnclaimedRewards(rewards);
}

// Adapts the card, milestones, missions and packages to the current tables.
void BingoSave::Fix() {
    Save::MissionBingoSave.AddMissingMissions();
    Save::PackageBingoSave.AddMissingPackages();
    CompleteCard();
    std::erase_if(Milestones,
                  [](const BingoMilestoneRewardSave& milestone) { return !FindMilestoneRow(milestone.Id); });
    AddMissingEntries(Milestones, Base::BingoMilestoneRewardTable);
}
