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

// The places of the rewards. The table names the corners after the diagonals that end there.
constexpr BingoType AboveColumn = BingoType::Up;
constexpr BingoType LeftOfRow = BingoType::Left;
constexpr BingoType RightOfRow = BingoType::Right;
constexpr BingoType UpperLeftCorner = BingoType::LeftToDownRightDiagonalUP;
constexpr BingoType UpperRightCorner = BingoType::RightToDownLeftDiagonalUP;

struct Line {
    CardLine Id;
    std::vector<int> Cells;  // indices
    std::vector<BingoType> RewardPlaces;
};

// Returns the indices of the cells in a line, which always have the same distance.
std::vector<int> ListCells(int firstCell, int distance) {
    std::vector<int> cells;
    for (int i = 0; i < SideLength; i++) cells.push_back(firstCell + i * distance);
    return cells;
}

// The cells are stored column by column. So the distance between neighbors in a column is 1, and in a row `SideLength`.
std::vector<Line> CreateLines() {
    std::vector<Line> lines;
    for (int column = 0; column < SideLength; column++)
        lines.push_back({{CardLine::Column, column}, ListCells(column * SideLength, 1), {AboveColumn}});
    for (int row = 0; row < SideLength; row++)
        lines.push_back({{CardLine::Row, row}, ListCells(row, SideLength), {LeftOfRow, RightOfRow}});
    lines.push_back({{CardLine::FallingDiagonal}, ListCells(0, SideLength + 1), {UpperLeftCorner}});
    lines.push_back({{CardLine::RisingDiagonal}, ListCells(SideLength - 1, SideLength - 1), {UpperRightCorner}});
    return lines;
}
const std::vector<Line> AllLines = CreateLines();

// Marks all complete lines as claimed. Returns those that were not claimed before.
std::vector<Line> ClaimCompleteLines() {
    auto isDrawn = [](int cellIndex) { return Save::Bingo.Cells()[cellIndex].IsDrawn(); };
    std::vector<Line> claimedLines;
    for (const Line& line : AllLines) {
        const bool isComplete = std::ranges::all_of(line.Cells, isDrawn);
        if (!isComplete || Save::Bingo.IsLineClaimed(line.Id)) continue;
        Save::Bingo.MarkLineAsClaimed(line.Id);
        claimedLines.push_back(line);
    }
    return claimedLines;
}

// Returns the reward at a place beside the card. The rows of the table have no index. For each place, they are in the
// order of the lines: the third row for `AboveColumn` belongs to the third column.
std::optional<LootData> FindReward(BingoType place, int lineIndex) {
    auto isAtPlace = [place](const BingoRewardEntity& row) { return row.Type == place; };
    auto rows = Base::BingoRewardTable | std::views::filter(isAtPlace) | std::views::drop(lineIndex);
    return rows.empty() ? std::nullopt : std::optional(rows.front().Reward);
}

std::vector<LootData> GetRewards(const std::vector<Line>& lines) {
    std::vector<LootData> rewards;
    for (const Line& line : lines)
        for (BingoType place : line.RewardPlaces)
            if (const std::optional<LootData> reward = FindReward(place, line.Id.Index)) rewards.push_back(*reward);
    return rewards;
}
}  // namespace

BingoDraw DrawBingoNumber() {
    BingoSave& card = Save::Bingo;
    const int cellIndex = MathExtension::Random(card.GetRemainingCellIndices(), GetPurchaseRandomStream());
    const int drawnNumber = card.Cells()[cellIndex].Number();
    card.PayForDraws();
    card.MarkAsDrawn(drawnNumber);

    const std::vector<Line> completedLines = ClaimCompleteLines();
    std::vector<LootData> rewards = GetRewards(completedLines);
    rewards.push_back(Base::ContainerBingoTable[drawnNumber].Reward);
    const std::vector<LootData> finalRewards = Utils::RollRewardsWithoutDuplicates(rewards);
    Utils::Loot(finalRewards, "Bingo Reward");
    return {.CellIndex = cellIndex, .CompletedLineCount = int(completedLines.size()), .Rewards = finalRewards};
}

bool IsBingoLineRewardClaimed(BingoType rewardPlace, int lineIndex) {
    return std::ranges::any_of(AllLines, [&](const Line& line) {
        const bool hasReward = Contains(line.RewardPlaces, rewardPlace) && line.Id.Index == lineIndex;
        return hasReward && Save::Bingo.IsLineClaimed(line.Id);
    });
}
