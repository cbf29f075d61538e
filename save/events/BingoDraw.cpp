#include "save/events/BingoDraw.h"

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/events/Bingo.h"

using enum BingoType;

namespace {
constexpr int Side = 5;
BingoSave& card = Save::Bingo;

// The five cells that begin at `first` and lie `step` places apart are all drawn.
bool IsFull(int first, int step) {
    for (int i = 0; i < Side; i++)
        if (!card.BingoItems[first + i * step].ISClaimed) return false;
    return true;
}

// The reward that is the `index`-th of its kind in the table of lines.
void AddReward(BingoDraw& draw, BingoType kind, int index) {
    int ofKind = 0;
    for (auto& line : Base::BingoRewardTable) {
        if (line.Type != kind) continue;
        if (ofKind == index) draw.Rewards.push_back(line.Reward);
        ofKind++;
    }
}

void ClaimLines(BingoDraw& draw) {
    for (int row = 0; row < Side; row++) {
        if (!IsFull(row * Side, 1) || card.CheckClaimedRow(row)) continue;
        card.ADDRowClaimed(row);
        AddReward(draw, Up, row);
        draw.Lines++;
    }
    for (int column = 0; column < Side; column++) {
        if (!IsFull(column, Side) || card.CheckClaimedColumn(column)) continue;
        card.ADDColumnClaimed(column);
        AddReward(draw, Left, column);
        AddReward(draw, Right, column);
        draw.Lines++;
    }
    if (IsFull(0, Side + 1) && !card.IsClaimedUpLeftToDownRightDiagonal) {
        card.ClaimUpLeftToDownRightDiagonal();
        AddReward(draw, LeftToDownRightDiagonalUP, 0);
        draw.Lines++;
    }
    if (IsFull(Side - 1, Side - 1) && !card.IsClaimedUpRightToDownLeftDiagonal) {
        card.ClaimUpRightToDownLeftDiagonal();
        AddReward(draw, RightToDownLeftDiagonalUP, 0);
        draw.Lines++;
    }
}
}  // namespace

BingoDraw BingoDraw::DrawNumber() {
    BingoDraw draw{.Cell = MathExtension::Random(card.GetOpenCells(), PaidRandom())};
    int number = card.BingoItems[draw.Cell].Id;
    card.PlusMilestone(1);
    card.GetBingoItem(number);
    ClaimLines(draw);
    draw.Rewards.push_back(Base::ContainerBingoTable[number].Reward);
    draw.Rewards = Utils::ResolveRewards(draw.Rewards);
    Utils::Loot(draw.Rewards, draw.Lines > 0 ? "Bingo Reward" : "Bingo Gift");
    return draw;
}

bool IsBingoLinePaid(BingoType kind, int index) {
    if (kind == Up) return card.CheckClaimedRow(index);
    if (kind == Left || kind == Right) return card.CheckClaimedColumn(index);
    if (kind == LeftToDownRightDiagonalUP) return card.IsClaimedUpLeftToDownRightDiagonal;
    return kind == RightToDownLeftDiagonalUP && card.IsClaimedUpRightToDownLeftDiagonal;
}
