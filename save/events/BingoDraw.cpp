#include "save/events/BingoDraw.h"

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/events/Bingo.h"

using enum BingoType;

namespace {
constexpr int CardSize = 5;  // number of rows and columns
// Distances between the indices of neighboring cells.
constexpr int StepRight = 1;
constexpr int StepDown = CardSize;
constexpr int StepDownRight = StepDown + StepRight;
constexpr int StepDownLeft = StepDown - StepRight;
BingoSave& card = Save::Bingo;

// Whether all five cells of a line are drawn. `step` is the distance between the indices of its cells.
bool IsLineDrawn(int firstCell, int step) {
    for (int i = 0; i < CardSize; i++)
        if (!card.BingoItems[firstCell + i * step].ISClaimed) return false;
    return true;
}

// Adds the reward of a completed line to the draw. The table lists the rewards of each type in the order of the lines.
void AddLineReward(BingoDraw& draw, BingoType lineType, int lineIndex = 0) {
    std::vector<LootData> rewardsOfType;
    for (const BingoRewardEntity& row : Base::BingoRewardTable)
        if (row.Type == lineType) rewardsOfType.push_back(row.Reward);
    if (lineIndex < int(rewardsOfType.size())) draw.Rewards.push_back(rewardsOfType[lineIndex]);
}

void ClaimCompletedRows(BingoDraw& draw) {
    for (int row = 0; row < CardSize; row++) {
        const int firstCell = row * CardSize;
        if (card.CheckClaimedRow(row) || !IsLineDrawn(firstCell, StepRight)) continue;
        card.ADDRowClaimed(row);
        AddLineReward(draw, Up, row);
        draw.CompletedLineCount++;
    }
}

void ClaimCompletedColumns(BingoDraw& draw) {
    for (int column = 0; column < CardSize; column++) {
        if (card.CheckClaimedColumn(column) || !IsLineDrawn(column, StepDown)) continue;
        card.ADDColumnClaimed(column);
        AddLineReward(draw, Left, column);
        AddLineReward(draw, Right, column);
        draw.CompletedLineCount++;
    }
}

void ClaimCompletedDiagonals(BingoDraw& draw) {
    constexpr int topLeftCell = 0;
    constexpr int topRightCell = CardSize - 1;
    if (!card.IsClaimedUpLeftToDownRightDiagonal && IsLineDrawn(topLeftCell, StepDownRight)) {
        card.ClaimUpLeftToDownRightDiagonal();
        AddLineReward(draw, LeftToDownRightDiagonalUP);
        draw.CompletedLineCount++;
    }
    if (!card.IsClaimedUpRightToDownLeftDiagonal && IsLineDrawn(topRightCell, StepDownLeft)) {
        card.ClaimUpRightToDownLeftDiagonal();
        AddLineReward(draw, RightToDownLeftDiagonalUP);
        draw.CompletedLineCount++;
    }
}
}  // namespace

BingoDraw BingoDraw::DrawNumber() {
    BingoDraw draw;
    draw.CellIndex = MathExtension::Random(card.GetUndrawnCellIndices(), GetPurchaseRandom());
    const int drawnNumber = card.BingoItems[draw.CellIndex].Id;
    card.PlusMilestone();
    card.GetBingoItem(drawnNumber);
    ClaimCompletedRows(draw);
    ClaimCompletedColumns(draw);
    ClaimCompletedDiagonals(draw);
    draw.Rewards.push_back(Base::ContainerBingoTable[drawnNumber].Reward);
    draw.Rewards = Utils::DetermineFinalRewards(draw.Rewards);
    const bool hasCompletedLine = draw.CompletedLineCount > 0;
    Utils::Loot(draw.Rewards, hasCompletedLine ? "Bingo Reward" : "Bingo Gift");
    return draw;
}

bool IsBingoLineRewardClaimed(BingoType lineType, int lineIndex) {
    switch (lineType) {
        case Up:
            return card.CheckClaimedRow(lineIndex);
        case Left:
        case Right:
            return card.CheckClaimedColumn(lineIndex);
        case LeftToDownRightDiagonalUP:
            return card.IsClaimedUpLeftToDownRightDiagonal;
        case RightToDownLeftDiagonalUP:
            return card.IsClaimedUpRightToDownLeftDiagonal;
        default:
            return false;
    }
}
