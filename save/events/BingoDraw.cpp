#include "save/events/BingoDraw.h"

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/events/Bingo.h"

using enum BingoType;

namespace {
constexpr int CardSize = 5;
BingoSave& card = Save::Bingo;

// Whether all five cells of a line are drawn. The line starts at index `first`, and its cells are `step` apart.
bool AreCellsDrawn(int first, int step) {
    for (int i = 0; i < CardSize; i++)
        if (!card.BingoItems[first + i * step].ISClaimed) return false;
    return true;
}

// Adds the reward of a completed line to the draw. `index` selects one of the table rows with the given type.
void AddReward(BingoDraw& draw, BingoType type, int index) {
    int rowIndex = 0;
    for (auto& line : Base::BingoRewardTable) {
        if (line.Type != type) continue;
        if (rowIndex == index) draw.Rewards.push_back(line.Reward);
        rowIndex++;
    }
}

void ClaimLines(BingoDraw& draw) {
    constexpr int topLeft = 0, topRight = CardSize - 1;
    // Distances between the indices of neighboring cells.
    constexpr int right = 1, down = CardSize, downRight = down + right, downLeft = down - right;
    for (int row = 0; row < CardSize; row++) {
        if (!AreCellsDrawn(row * CardSize, right) || card.CheckClaimedRow(row)) continue;
        card.ADDRowClaimed(row);
        AddReward(draw, Up, row);
        draw.CompletedLineCount++;
    }
    for (int column = 0; column < CardSize; column++) {
        if (!AreCellsDrawn(column, down) || card.CheckClaimedColumn(column)) continue;
        card.ADDColumnClaimed(column);
        AddReward(draw, Left, column);
        AddReward(draw, Right, column);
        draw.CompletedLineCount++;
    }
    if (AreCellsDrawn(topLeft, downRight) && !card.IsClaimedUpLeftToDownRightDiagonal) {
        card.ClaimUpLeftToDownRightDiagonal();
        AddReward(draw, LeftToDownRightDiagonalUP, 0);
        draw.CompletedLineCount++;
    }
    if (AreCellsDrawn(topRight, downLeft) && !card.IsClaimedUpRightToDownLeftDiagonal) {
        card.ClaimUpRightToDownLeftDiagonal();
        AddReward(draw, RightToDownLeftDiagonalUP, 0);
        draw.CompletedLineCount++;
    }
}
}  // namespace

BingoDraw BingoDraw::DrawNumber() {
    BingoDraw draw{.CellIndex = MathExtension::Random(card.GetUndrawnCellIndices(), GetPurchaseRandom())};
    int number = card.BingoItems[draw.CellIndex].Id;
    card.PlusMilestone(1);
    card.GetBingoItem(number);
    ClaimLines(draw);
    draw.Rewards.push_back(Base::ContainerBingoTable[number].Reward);
    draw.Rewards = Utils::DetermineFinalRewards(draw.Rewards);
    Utils::Loot(draw.Rewards, draw.CompletedLineCount > 0 ? "Bingo Reward" : "Bingo Gift");
    return draw;
}

bool IsBingoLineRewardClaimed(BingoType lineType, int lineIndex) {
    if (lineType == Up) return card.CheckClaimedRow(lineIndex);
    if (lineType == Left || lineType == Right) return card.CheckClaimedColumn(lineIndex);
    if (lineType == LeftToDownRightDiagonalUP) return card.IsClaimedUpLeftToDownRightDiagonal;
    return lineType == RightToDownLeftDiagonalUP && card.IsClaimedUpRightToDownLeftDiagonal;
}
