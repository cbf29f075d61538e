// A draw on the bingo card: marks a number and claims the rewards of the lines that are complete.
#include "save/events/BingoDraw.h"

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/events/Bingo.h"

namespace {
BingoSave& card = Save::Bingo;

constexpr int SideLength = 5;  // number of rows and columns

// Whether all cells of a line are drawn. The cells are stored column by column, so the indices in a line always have
// the same distance: 1 in a column, `SideLength` in a row.
bool IsLineDrawn(int firstCell, int distance) {
    for (int i = 0; i < SideLength; i++)
        if (!card.BingoItems[firstCell + i * distance].IsDrawn()) return false;
    return true;
}

// Adds a completed line and its rewards to the draw. The rewards are shown at certain positions around the card. The
// table contains several rewards for each position: the first one belongs to the line with index 0, the second one to
// the line with index 1, and so on.
void AddCompletedLine(BingoDraw& draw, const std::vector<BingoType>& rewardPositions, int lineIndex = 0) {
    draw.CompletedLineCount++;
    for (BingoType position : rewardPositions) {
        std::vector<LootData> rewardsAtPosition;
        for (const BingoRewardEntity& row : Base::BingoRewardTable)
            if (row.Type == position) rewardsAtPosition.push_back(row.Reward);
        if (lineIndex < int(rewardsAtPosition.size())) draw.Rewards.push_back(rewardsAtPosition[lineIndex]);
    }
}

// Marks the lines that the draw has completed, and adds their rewards. The record calls a column of the card a row, and
// a row a column.
void ClaimCompletedLines(BingoDraw& draw) {
    for (int column = 0; column < SideLength; column++) {
        const bool isDrawn = IsLineDrawn(column * SideLength, /*distance=*/1);
        if (!isDrawn || card.CheckClaimedRow(column)) continue;
        card.ADDRowClaimed(column);
        AddCompletedLine(draw, {BingoType::Up}, column);
    }
    for (int row = 0; row < SideLength; row++) {
        const bool isDrawn = IsLineDrawn(row, /*distance=*/SideLength);
        if (!isDrawn || card.CheckClaimedColumn(row)) continue;
        card.ADDColumnClaimed(row);
        AddCompletedLine(draw, {BingoType::Left, BingoType::Right}, row);
    }
    const bool isFallingDiagonalDrawn = IsLineDrawn(/*firstCell=*/0, /*distance=*/SideLength + 1);
    if (isFallingDiagonalDrawn && !card.IsClaimedUpLeftToDownRightDiagonal) {
        card.ClaimUpLeftToDownRightDiagonal();
        AddCompletedLine(draw, {BingoType::LeftToDownRightDiagonalUP});
    }
    const bool isRisingDiagonalDrawn = IsLineDrawn(/*firstCell=*/SideLength - 1, /*distance=*/SideLength - 1);
    if (isRisingDiagonalDrawn && !card.IsClaimedUpRightToDownLeftDiagonal) {
        card.ClaimUpRightToDownLeftDiagonal();
        AddCompletedLine(draw, {BingoType::RightToDownLeftDiagonalUP});
    }
}
}  // namespace

BingoDraw DrawBingoNumber() {
    BingoDraw draw;
    draw.CellIndex = MathExtension::Random(card.GetRemainingCellIndices(), GetPurchaseRandomStream());
    const int drawnNumber = card.BingoItems[draw.CellIndex].Id;
    card.PayForDraws();
    card.MarkAsDrawn(drawnNumber);
    ClaimCompletedLines(draw);
    draw.Rewards.push_back(Base::ContainerBingoTable[drawnNumber].Reward);
    draw.Rewards = Utils::RollRewardsWithoutDuplicates(draw.Rewards);
    const bool hasCompletedLine = draw.CompletedLineCount > 0;
    Utils::Loot(draw.Rewards, hasCompletedLine ? "Bingo Reward" : "Bingo Gift");
    return draw;
}

bool IsBingoLineRewardClaimed(BingoType rewardPosition, int lineIndex) {
    switch (rewardPosition) {
        case BingoType::Up:
            return card.CheckClaimedRow(lineIndex);
        case BingoType::Left:
        case BingoType::Right:
            return card.CheckClaimedColumn(lineIndex);
        case BingoType::LeftToDownRightDiagonalUP:
            return card.IsClaimedUpLeftToDownRightDiagonal;
        case BingoType::RightToDownLeftDiagonalUP:
            return card.IsClaimedUpRightToDownLeftDiagonal;
        default:
            return false;  // no rewards are shown at the other positions
    }
}
