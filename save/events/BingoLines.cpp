// The lines of the bingo card whose rewards were granted. The stored lists of columns and rows have swapped names. Only
// this file uses them.
#include "save/events/Bingo.h"

bool BingoSave::IsLineClaimed(CardLine line) const {
    switch (line.Type) {
        case CardLine::Column:
            return Contains(rowClaimed, line.Index);
        case CardLine::Row:
            return Contains(columnClaimed, line.Index);
        case CardLine::FallingDiagonal:
            return IsClaimedUpLeftToDownRightDiagonal;
        default:
            return IsClaimedUpRightToDownLeftDiagonal;
    }
}

void BingoSave::MarkLineAsClaimed(CardLine line) {
    if (line.Type == CardLine::Column) rowClaimed.push_back(line.Index);
    if (line.Type == CardLine::Row) columnClaimed.push_back(line.Index);
    if (line.Type == CardLine::FallingDiagonal) IsClaimedUpLeftToDownRightDiagonal = true;
    if (line.Type == CardLine::RisingDiagonal) IsClaimedUpRightToDownLeftDiagonal = true;
    Save::MarkRecordsChanged();
}

void BingoSave::ResetClaimedLines() {
    rowClaimed.clear();
    columnClaimed.clear();
    IsClaimedUpLeftToDownRightDiagonal = false;
    IsClaimedUpRightToDownLeftDiagonal = false;
}
