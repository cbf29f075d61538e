// A draw on the bingo card. It marks a random number, and grants the reward of this number and of each line that is now
// complete. The card has five columns, five rows and two diagonals.
#include "save/events/BingoDraw.h"

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/events/Bingo.h"

namespace {
constexpr int SideLength = 5;  // number of rows and columns

// Where a line is on the card, and on which sides of the card its rewards are shown.
struct LineOnCard {
    CardLine Line;
    int FirstCell, CellDistance;  // the indices of the line's cells always have the same distance
    std::vector<BingoType> RewardPositions;
};

// The cells are stored column by column, so cells in the same row have the distance `SideLength`.
std::vector<LineOnCard> GetAllLines() {
    std::vector<LineOnCard> lines;
    for (int column = 0; column < SideLength; column++)
        lines.push_back({.Line = {CardLine::Column, column},
                         .FirstCell = column * SideLength,
                         .CellDistance = 1,
                         .RewardPositions = {BingoType::Up}});
    for (int row = 0; row < SideLength; row++)
        lines.push_back({.Line = {CardLine::Row, row},
                         .FirstCell = row,
                         .CellDistance = SideLength,
                         .RewardPositions = {BingoType::Left, BingoType::Right}});
    lines.push_back({.Line = {CardLine::FallingDiagonal},
                     .FirstCell = 0,
                     .CellDistance = SideLength + 1,
                     .RewardPositions = {BingoType::LeftToDownRightDiagonalUP}});
    lines.push_back({.Line = {CardLine::RisingDiagonal},
                     .FirstCell = SideLength - 1,
                     .CellDistance = SideLength - 1,
                     .RewardPositions = {BingoType::RightToDownLeftDiagonalUP}});
    return lines;
}

bool IsComplete(const LineOnCard& line) {
    for (int i = 0; i < SideLength; i++)
        if (!Save::Bingo.BingoItems[line.FirstCell + i * line.CellDistance].IsDrawn()) return false;
    return true;
}

// Returns the rewards of a line. The table contains several rewards for each position: the first one belongs to the
// line with index 0, the second one to the line with index 1, and so on.
std::vector<LootData> GetRewards(const LineOnCard& line) {
    std::vector<LootData> rewards;
    for (BingoType position : line.RewardPositions) {
        std::vector<LootData> rewardsAtPosition;
        for (const BingoRewardEntity& row : Base::BingoRewardTable)
            if (row.Type == position) rewardsAtPosition.push_back(row.Reward);
        if (line.Line.Index < int(rewardsAtPosition.size())) rewards.push_back(rewardsAtPosition[line.Line.Index]);
    }
    return rewards;
}
}  // namespace

BingoDraw DrawBingoNumber() {
    BingoSave& card = Save::Bingo;
    BingoDraw draw;
    draw.CellIndex = MathExtension::Random(card.GetRemainingCellIndices(), GetPurchaseRandomStream());
    const int drawnNumber = card.BingoItems[draw.CellIndex].Id;
    card.PayForDraws();
    card.MarkAsDrawn(drawnNumber);
    for (const LineOnCard& line : GetAllLines()) {
        if (!IsComplete(line) || card.IsLineClaimed(line.Line)) continue;
        card.MarkLineAsClaimed(line.Line);
        std::ranges::copy(GetRewards(line), std::back_inserter(draw.Rewards));
        draw.CompletedLineCount++;
    }
    draw.Rewards.push_back(Base::ContainerBingoTable[drawnNumber].Reward);
    draw.Rewards = Utils::RollRewardsWithoutDuplicates(draw.Rewards);
    const bool hasCompletedLine = draw.CompletedLineCount > 0;
    Utils::Loot(draw.Rewards, hasCompletedLine ? "Bingo Reward" : "Bingo Gift");
    return draw;
}

bool IsBingoLineRewardClaimed(BingoType rewardPosition, int lineIndex) {
    return std::ranges::any_of(GetAllLines(), [&](const LineOnCard& line) {
        const bool hasReward = Contains(line.RewardPositions, rewardPosition) && line.Line.Index == lineIndex;
        return hasReward && Save::Bingo.IsLineClaimed(line.Line);
    });
}
