// A draw on the bingo card. It marks a random number, and grants the reward of this number and of each line that is now
// complete. The card has five columns, five rows and two diagonals. The rewards of the lines are shown around the card:
// above each column, at both ends of each row, and at the upper end of each diagonal.
#include "save/events/BingoDraw.h"

#include <ranges>

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/events/Bingo.h"

namespace {
constexpr int SideLength = 5;  // number of rows and columns

// The cells of a line, and the places around the card where its rewards are shown.
struct LineLayout {
    CardLine Id;
    int FirstCell, CellDistance;  // the indices of the line's cells always have the same distance
    std::vector<BingoType> RewardPositions;
};

// The cells are stored column by column, so cells in the same row have the distance `SideLength`.
std::vector<LineLayout> GetAllLines() {
    std::vector<LineLayout> lines;
    for (int column = 0; column < SideLength; column++)
        lines.push_back({.Id = {CardLine::Column, column},
                         .FirstCell = column * SideLength,
                         .CellDistance = 1,
                         .RewardPositions = {BingoType::Up}});
    for (int row = 0; row < SideLength; row++)
        lines.push_back({.Id = {CardLine::Row, row},
                         .FirstCell = row,
                         .CellDistance = SideLength,
                         .RewardPositions = {BingoType::Left, BingoType::Right}});
    lines.push_back({.Id = {CardLine::FallingDiagonal},
                     .FirstCell = 0,
                     .CellDistance = SideLength + 1,
                     .RewardPositions = {BingoType::LeftToDownRightDiagonalUP}});
    lines.push_back({.Id = {CardLine::RisingDiagonal},
                     .FirstCell = SideLength - 1,
                     .CellDistance = SideLength - 1,
                     .RewardPositions = {BingoType::RightToDownLeftDiagonalUP}});
    return lines;
}

bool IsComplete(const LineLayout& line) {
    for (int i = 0; i < SideLength; i++)
        if (!Save::Bingo.BingoItems[line.FirstCell + i * line.CellDistance].IsDrawn()) return false;
    return true;
}

// Returns the reward at a place beside the card. The table lists the rewards of each place in the order of the lines.
// So the third row with the type Up belongs to the third column.
std::optional<LootData> FindReward(BingoType place, int lineIndex) {
    auto isAtPlace = [place](const BingoRewardEntity& row) { return row.Type == place; };
    auto rows = Base::BingoRewardTable | std::views::filter(isAtPlace) | std::views::drop(lineIndex);
    return rows.empty() ? std::nullopt : std::optional(rows.front().Reward);
}

std::vector<LootData> GetRewards(const LineLayout& line) {
    std::vector<LootData> rewards;
    for (BingoType place : line.RewardPositions)
        if (const std::optional<LootData> reward = FindReward(place, line.Id.Index)) rewards.push_back(*reward);
    return rewards;
}

// Marks all complete lines as claimed. Returns those that were not claimed before.
std::vector<LineLayout> ClaimCompleteLines() {
    std::vector<LineLayout> claimedLines;
    for (const LineLayout& line : GetAllLines()) {
        if (!IsComplete(line) || Save::Bingo.IsLineClaimed(line.Id)) continue;
        Save::Bingo.MarkLineAsClaimed(line.Id);
        claimedLines.push_back(line);
    }
    return claimedLines;
}
}  // namespace

BingoDraw DrawBingoNumber() {
    BingoSave& card = Save::Bingo;
    BingoDraw draw;
    draw.CellIndex = MathExtension::Random(card.GetRemainingCellIndices(), GetPurchaseRandomStream());
    const int drawnNumber = card.BingoItems[draw.CellIndex].Id;
    card.PayForDraws();
    card.MarkAsDrawn(drawnNumber);
    const std::vector<LineLayout> completedLines = ClaimCompleteLines();
    draw.CompletedLineCount = int(completedLines.size());
    for (const LineLayout& line : completedLines) std::ranges::copy(GetRewards(line), std::back_inserter(draw.Rewards));
    draw.Rewards.push_back(Base::ContainerBingoTable[drawnNumber].Reward);
    draw.Rewards = Utils::RollRewardsWithoutDuplicates(draw.Rewards);
    Utils::Loot(draw.Rewards, "Bingo Reward");
    return draw;
}

bool IsBingoLineRewardClaimed(BingoType rewardPosition, int lineIndex) {
    return std::ranges::any_of(GetAllLines(), [&](const LineLayout& line) {
        const bool hasReward = Contains(line.RewardPositions, rewardPosition) && line.Id.Index == lineIndex;
        return hasReward && Save::Bingo.IsLineClaimed(line.Id);
    });
}
