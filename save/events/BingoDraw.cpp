// A draw on the bingo card: marks a number and claims the rewards of the lines that are complete.
#include "save/events/BingoDraw.h"

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/events/Bingo.h"

namespace {
BingoSave& card = Save::Bingo;

constexpr int SideLength = 5;  // number of rows and columns

// The cells are stored column by column.
bool IsDrawn(int column, int row) { return card.BingoItems[column * SideLength + row].IsDrawn(); }

// Parallel lines on the card.
struct LineGroup {
    int LineCount = SideLength;
    std::vector<BingoType> RewardPositions;   // where the rewards of each line are shown around the card
    bool (*IsCellDrawn)(int line, int cell);  // `cell` is the position in the line
    bool (*IsClaimed)(int line);
    void (*MarkAsClaimed)(int line);
};

// The record calls a column of the card a row, and a row a column.
const LineGroup Columns{.RewardPositions = {BingoType::Up},
                        .IsCellDrawn = IsDrawn,
                        .IsClaimed = [](int column) { return card.CheckClaimedRow(column); },
                        .MarkAsClaimed = [](int column) { card.ADDRowClaimed(column); }};
const LineGroup Rows{.RewardPositions = {BingoType::Left, BingoType::Right},
                     .IsCellDrawn = [](int row, int column) { return IsDrawn(column, row); },
                     .IsClaimed = [](int row) { return card.CheckClaimedColumn(row); },
                     .MarkAsClaimed = [](int row) { card.ADDColumnClaimed(row); }};
const LineGroup FallingDiagonal{.LineCount = 1,
                                .RewardPositions = {BingoType::LeftToDownRightDiagonalUP},
                                .IsCellDrawn = [](int, int column) { return IsDrawn(column, column); },
                                .IsClaimed = [](int) { return card.IsClaimedUpLeftToDownRightDiagonal; },
                                .MarkAsClaimed = [](int) { card.ClaimUpLeftToDownRightDiagonal(); }};
const LineGroup RisingDiagonal{.LineCount = 1,
                               .RewardPositions = {BingoType::RightToDownLeftDiagonalUP},
                               .IsCellDrawn = [](int, int column) { return IsDrawn(column, SideLength - 1 - column); },
                               .IsClaimed = [](int) { return card.IsClaimedUpRightToDownLeftDiagonal; },
                               .MarkAsClaimed = [](int) { card.ClaimUpRightToDownLeftDiagonal(); }};
const LineGroup* const AllLines[] = {&Columns, &Rows, &FallingDiagonal, &RisingDiagonal};

bool IsLineDrawn(const LineGroup& group, int line) {
    for (int cell = 0; cell < SideLength; cell++)
        if (!group.IsCellDrawn(line, cell)) return false;
    return true;
}

// Adds the reward of a completed line to the draw. The table contains several rewards for each position: the first one
// belongs to the line with index 0, the second one to the line with index 1, and so on.
void AddLineReward(BingoDraw& draw, BingoType rewardPosition, int line) {
    std::vector<LootData> rewardsAtPosition;
    for (const BingoRewardEntity& row : Base::BingoRewardTable)
        if (row.Type == rewardPosition) rewardsAtPosition.push_back(row.Reward);
    if (line < int(rewardsAtPosition.size())) draw.Rewards.push_back(rewardsAtPosition[line]);
}

void ClaimCompletedLines(BingoDraw& draw, const LineGroup& group) {
    for (int line = 0; line < group.LineCount; line++) {
        if (group.IsClaimed(line) || !IsLineDrawn(group, line)) continue;
        group.MarkAsClaimed(line);
        for (BingoType rewardPosition : group.RewardPositions) AddLineReward(draw, rewardPosition, line);
        draw.CompletedLineCount++;
    }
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
    for (const LineGroup* group : AllLines) ClaimCompletedLines(draw, *group);
    draw.Rewards.push_back(Base::ContainerBingoTable[drawnNumber].Reward);
    draw.Rewards = Utils::RollRewardsWithoutDuplicates(draw.Rewards);
    const bool hasCompletedLine = draw.CompletedLineCount > 0;
    Utils::Loot(draw.Rewards, hasCompletedLine ? "Bingo Reward" : "Bingo Gift");
    return draw;
}

bool IsBingoLineRewardClaimed(BingoType lineType, int lineIndex) {
    for (const LineGroup* group : AllLines)
        if (Contains(group->RewardPositions, lineType)) return group->IsClaimed(lineIndex);
    return false;
}
