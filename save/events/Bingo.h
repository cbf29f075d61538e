#pragma once
#include "content/events/Bingo.h"
#include "save/events/Missions.h"

EVENT(CompleteMissionBingo, 238)
EVENT(OnBuyBingoPackageSuccesfull, 239)
EVENT(PlusMilestone, 241)
EVENT(ClaimMilestone, 242)

struct BingoMilestoneRewardSave {
    int Id = 0;
    bool IsClaimed = false;
    FIELDS(Id, IsClaimed)
    void Reset() { IsClaimed = false; }
};

// A cell of the bingo card.
struct BingoItemSave {
    int Id = 0;              // number in the cell, from 1 to 25
    int Maked = -1;          // equal to `Id` if the number was drawn, otherwise -1
    bool ISClaimed = false;  // whether the number was drawn
    FIELDS(Id, Maked, ISClaimed)

    int Number() const { return Id; }
    bool IsDrawn() const { return ISClaimed; }
    void MarkAsDrawn() {
        ISClaimed = true;
        Maked = Id;
    }
};

// Identifies a line of the bingo card.
struct CardLine {
    enum Kind { Column, Row, FallingDiagonal, RisingDiagonal };  // diagonals are seen from left to right

    Kind Type = Column;
    int Index = 0;  // index of the column or row; 0 for diagonals
};

// The bingo card, its completed lines, and the rewards (milestones) for certain numbers of draws. Each draw costs a
// ticket.
class BingoSave : public BaseDataSave {
public:
    static constexpr int MaxNumberValue = 25;

    int NumberMilestone = 0;  // code uses DrawCount()
    std::vector<BingoMilestoneRewardSave> Milestones;
    std::vector<BingoItemSave> BingoItems;  // code uses Cells()
    // The lines whose rewards were granted. The stored names of columns and rows are swapped, so code uses
    // IsLineClaimed().
    std::vector<int> columnClaimed, rowClaimed;
    bool IsClaimedUpRightToDownLeftDiagonal = false;
    bool IsClaimedUpLeftToDownRightDiagonal = false;
    FIELDS(NumberMilestone, Milestones, columnClaimed, rowClaimed, BingoItems, IsClaimedUpRightToDownLeftDiagonal,
           IsClaimedUpLeftToDownRightDiagonal)

    // The cells of the card, column by column.
    std::vector<BingoItemSave>& Cells() { return BingoItems; }
    const std::vector<BingoItemSave>& Cells() const { return BingoItems; }
    // The number of draws on this card.
    int DrawCount() const { return NumberMilestone; }

    // Resets the whole event, including missions, packages and tickets.
    void StartNewEvent();
    void Reset() { StartNewEvent(); }
    // Resets the card, completed lines, milestones and the number of draws.
    void StartNewCard();
    void ResetValue() { StartNewCard(); }
    // Makes sure that the card contains each number from 1 to 25 once. Adds missing numbers in random order.
    void CompleteCard();
    void InitializeBingoData() { CompleteCard(); }
    BingoItemSave* FindCell(int number) { return FindEntry(Cells(), number); }
    BingoItemSave* GetBingo(int cellNumber) { return FindCell(cellNumber); }
    // Returns the indices of all cells that have not been drawn.
    std::vector<int> GetRemainingCellIndices() const;
    bool HasDrawnAllNumbers() const { return DrawCount() >= MaxNumberValue; }

    // Counts draws, and deducts a ticket for each of them. The caller checks that the player has enough tickets.
    void PayForDraws(int drawCount = 1);
    void PlusMilestone(int drawCount = 1) { PayForDraws(drawCount); }
    void MarkAsDrawn(int number);
    void GetBingoItem(int number) { MarkAsDrawn(number); }

    // Whether the rewards of a completed line were granted.
    bool IsLineClaimed(CardLine line) const;
    void MarkLineAsClaimed(CardLine line);
    void ResetClaimedLines();
    // These established names also call a column of the card a row, and a row a column.
    bool CheckClaimedRow(int rowIndex) const { return IsLineClaimed({CardLine::Column, rowIndex}); }
    bool CheckClaimedColumn(int columnIndex) const { return IsLineClaimed({CardLine::Row, columnIndex}); }
    void ADDRowClaimed(int rowIndex) { MarkLineAsClaimed({CardLine::Column, rowIndex}); }
    void ADDColumnClaimed(int columnIndex) { MarkLineAsClaimed({CardLine::Row, columnIndex}); }
    void ClaimUpLeftToDownRightDiagonal() { MarkLineAsClaimed({CardLine::FallingDiagonal}); }
    void ClaimUpRightToDownLeftDiagonal() { MarkLineAsClaimed({CardLine::RisingDiagonal}); }

    BingoMilestoneRewardSave* GetMilestone(int milestoneId) { return FindEntry(Milestones, milestoneId); }
    // Whether any milestone is unclaimed. Includes milestones that the player has not reached yet.
    bool HaveRewardNeedToClaim() const {
        return !std::ranges::all_of(Milestones, &BingoMilestoneRewardSave::IsClaimed);
    }
    // Marks a milestone as claimed, grants its rewards and returns them. Returns an empty list if the player cannot
    // claim the milestone.
    std::vector<LootData> ClaimMilestone(int milestoneId);
    // Grants the rewards of all milestones that the player has reached but not claimed.
    void GrantUnclaimedMilestoneRewards();
    void BringUpToDate() override;

private:
    void SetDrawCount(int count) { NumberMilestone = count; }
    void RemoveInvalidCells();
    void AddMissingNumbers();
    // Marks a milestone as claimed. Returns false if the player has not reached it yet, or has already claimed it.
    bool TryMarkAsClaimed(const BingoMilestoneRewardEntity& milestone);
};

class MissionBingoSave : public EventMissionsSave<BingoMissionType, Base::BingoMissionTable, On::CompleteMissionBingo> {
};
class PackageBingoSave : public EventPackagesSave<Base::BingoPackageTable, On::OnBuyBingoPackageSuccesfull> {};

namespace Save {
extern BingoSave Bingo;
extern ::MissionBingoSave MissionBingoSave;
extern ::PackageBingoSave PackageBingoSave;
}  // namespace Save
