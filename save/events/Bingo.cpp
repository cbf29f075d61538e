// The player's bingo card. Its 25 cells contain the numbers from 1 to 25 in random order. Each draw costs a ticket.
// Milestones are rewards for certain numbers of draws. BingoDraw.cpp draws the numbers, and BingoLines.cpp remembers
// the completed lines.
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
    constexpr float writeInterval = 30;  // seconds
    Save::MissionBingoSave.ResetMission();
    Save::PackageBingoSave.ResetPackage();
    Save::User.Currency[CurrencyType::BingoTicket] = 0;
    StartNewCard();
    ScheduleWriteAtIntervals(writeInterval);
}

void BingoSave::StartNewCard() {
    const bool isCardUsed = std::ranges::any_of(Cells(), &BingoItemSave::IsDrawn);
    if (isCardUsed) Cells().clear();  // an unused card is as good as a new one
    CompleteCard();
    SetDrawCount(0);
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
    for (const BingoItemSave& cell : Cells()) {
        const bool isInRange = cell.Number() >= 1 && cell.Number() <= MaxNumberValue;
        const bool isDuplicate = FindEntry(validCells, cell.Number()) != nullptr;
        if (isInRange && !isDuplicate) validCells.push_back(cell);
    }
    Cells().swap(validCells);
}

void BingoSave::AddMissingNumbers() {
    std::vector<int> missingNumbers;
    for (int number = 1; number <= MaxNumberValue; number++)
        if (!FindCell(number)) missingNumbers.push_back(number);
    MathExtension::Shuffle(missingNumbers, GetPurchaseRandomStream());
    for (int number : missingNumbers) Cells().push_back({.Id = number});
}

std::vector<int> BingoSave::GetRemainingCellIndices() const {
    std::vector<int> undrawnCells;
    for (int cellIndex = 0; cellIndex < int(Cells().size()); cellIndex++)
        if (!Cells()[cellIndex].IsDrawn()) undrawnCells.push_back(cellIndex);
    return undrawnCells;
}

void BingoSave::PayForDraws(int drawCount) {
    SetDrawCount(DrawCount() + drawCount);
    Save::User.SubtractCurrency(CurrencyType::BingoTicket, uint64_t(drawCount));
    On::PlusMilestone.Post();  // the player has come closer to the next milestone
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
void BingoSave::BringUpToDate() {
    Save::MissionBingoSave.AddMissingMissions();
    Save::PackageBingoSave.AddMissingPackages();
    CompleteCard();
    std::erase_if(Milestones,
                  [](const BingoMilestoneRewardSave& milestone) { return !FindMilestoneRow(milestone.Id); });
    AddMissingEntries(Milestones, Base::BingoMilestoneRewardTable);
}
