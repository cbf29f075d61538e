#include "save/events/BingoDraw.h"

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/events/Bingo.h"

namespace {
BingoSave& card = Save::Bingo;

constexpr int CardSideLength = 5;  // number of rows and columns
// Distances between the indices of neighboring cells. The cells are stored column by column.
constexpr int StepDown = 1;
constexpr int StepRight = CardSideLength;
constexpr int StepDownRight = StepRight + StepDown;
constexpr int StepUpRight = StepRight - StepDown;

// The rewards around the card.
constexpr BingoType RewardAboveColumn = BingoType::Up;
constexpr BingoType RewardLeftOfRow = BingoType::Left;
constexpr BingoType RewardRightOfRow = BingoType::Right;
constexpr BingoType RewardAboveFallingDiagonal = BingoType::LeftToDownRightDiagonalUP;
constexpr BingoType RewardAboveRisingDiagonal = BingoType::RightToDownLeftDiagonalUP;

// The record calls a column of the card a row, and a row a column.
bool IsColumnClaimed(int column) { return card.CheckClaimedRow(column); }
bool IsRowClaimed(int row) { return card.CheckClaimedColumn(row); }
void MarkColumnAsClaimed(int column) { card.ADDRowClaimed(column); }
void MarkRowAsClaimed(int row) { card.ADDColumnClaimed(row); }

// Whether all five cells of a line are drawn. `step` is the distance between the indices of its cells.
bool IsLineDrawn(int firstCell, int step) {
    for (int i = 0; i < CardSideLength; i++)
        if (!card.BingoItems[firstCell + i * step].IsDrawn()) return false;
    return true;
}

// Adds the reward of a completed line to the draw. The table contains several rewards for each position: the first one
// belongs to the line with index 0, the second one to the line with index 1, and so on.
void AddLineReward(BingoDraw& draw, BingoType rewardPosition, int lineIndex = 0) {
    std::vector<LootData> rewardsAtPosition;
    for (const BingoRewardEntity& row : Base::BingoRewardTable)
        if (row.Type == rewardPosition) rewardsAtPosition.push_back(row.Reward);
    if (lineIndex < int(rewardsAtPosition.size())) draw.Rewards.push_back(rewardsAtPosition[lineIndex]);
}

void ClaimCompletedColumns(BingoDraw& draw) {
    for (int column = 0; column < CardSideLength; column++) {
        const int topCell = column * StepRight;
        if (IsColumnClaimed(column) || !IsLineDrawn(topCell, StepDown)) continue;
        MarkColumnAsClaimed(column);
        AddLineReward(draw, RewardAboveColumn, column);
        draw.CompletedLineCount++;
    }
}

void ClaimCompletedRows(BingoDraw& draw) {
    for (int row = 0; row < CardSideLength; row++) {
        const int leftCell = row * StepDown;
        if (IsRowClaimed(row) || !IsLineDrawn(leftCell, StepRight)) continue;
        MarkRowAsClaimed(row);
        AddLineReward(draw, RewardLeftOfRow, row);
        AddLineReward(draw, RewardRightOfRow, row);
        draw.CompletedLineCount++;
    }
}

void ClaimFallingDiagonalIfCompleted(BingoDraw& draw) {
    constexpr int topLeftCell = 0;
    if (card.IsClaimedUpLeftToDownRightDiagonal || !IsLineDrawn(topLeftCell, StepDownRight)) return;
    card.ClaimUpLeftToDownRightDiagonal();
    AddLineReward(draw, RewardAboveFallingDiagonal);
    draw.CompletedLineCount++;
}

void ClaimRisingDiagonalIfCompleted(BingoDraw& draw) {
    constexpr int bottomLeftCell = (CardSideLength - 1) * StepDown;
    if (card.IsClaimedUpRightToDownLeftDiagonal || !IsLineDrawn(bottomLeftCell, StepUpRight)) return;
    card.ClaimUpRightToDownLeftDiagonal();
    AddLineReward(draw, RewardAboveRisingDiagonal);
    draw.CompletedLineCount++;
}

void DeductTicket() { card.PlusMilestone(); }
void MarkAsDrawn(int number) { card.GetBingoItem(number); }
}  // namespace

BingoDraw DrawBingoNumber() {
    BingoDraw draw;
    draw.CellIndex = MathExtension::Random(card.GetRemainingCellIndices(), GetPurchaseRandomStream());
    const int drawnNumber = card.BingoItems[draw.CellIndex].Id;
    DeductTicket();
    MarkAsDrawn(drawnNumber);
    ClaimCompletedColumns(draw);
    ClaimCompletedRows(draw);
    ClaimFallingDiagonalIfCompleted(draw);
    ClaimRisingDiagonalIfCompleted(draw);
    draw.Rewards.push_back(Base::ContainerBingoTable[drawnNumber].Reward);
    draw.Rewards = Utils::RollRewardsWithoutDuplicates(draw.Rewards);
    const bool hasCompletedLine = draw.CompletedLineCount > 0;
    Utils::Loot(draw.Rewards, hasCompletedLine ? "Bingo Reward" : "Bingo Gift");
    return draw;
}

bool IsBingoLineRewardClaimed(BingoType lineType, int lineIndex) {
    switch (lineType) {
        case RewardAboveColumn:
            return IsColumnClaimed(lineIndex);
        case RewardLeftOfRow:
        case RewardRightOfRow:
            return IsRowClaimed(lineIndex);
        case RewardAboveFallingDiagonal:
            return card.IsClaimedUpLeftToDownRightDiagonal;
        case RewardAboveRisingDiagonal:
            return card.IsClaimedUpRightToDownLeftDiagonal;
        default:
            return false;
    }
}
