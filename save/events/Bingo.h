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

// A cell of the card.
struct BingoItemSave {
    int Id = 0;      // its number
    int Maked = -1;  // the number once it was drawn
    bool ISClaimed = false;
    FIELDS(Id, Maked, ISClaimed)
};

// The bingo card, its paid lines and the rewards for many draws. Each draw costs a ticket of the wallet.
class BingoSave : public BaseDataSave {
public:
    static constexpr int MaxNumberValue = 25;

    int NumberMilestone = 0;  // draws
    std::vector<BingoMilestoneRewardSave> Milestones;
    std::vector<int> columnClaimed, rowClaimed;
    std::vector<BingoItemSave> BingoItems;
    bool IsClaimedUpRightToDownLeftDiagonal = false;
    bool IsClaimedUpLeftToDownRightDiagonal = false;
    FIELDS(NumberMilestone, Milestones, columnClaimed, rowClaimed, BingoItems, IsClaimedUpRightToDownLeftDiagonal,
           IsClaimedUpLeftToDownRightDiagonal)

    // Wipes the whole event, missions, packages and tickets included.
    void Reset();
    // A new card for the same event.
    void ResetValue();
    // Draws up a card of the numbers 1 to 25, or adds those that a damaged one lacks.
    void InitializeBingoData();
    // The places on the card whose number is still to be drawn.
    std::vector<int> GetOpenCells() const;
    bool IsFull() const { return NumberMilestone >= MaxNumberValue; }
    // A chest of this card is still shut.
    bool HaveRewardNeedToClaim() const;
    BingoItemSave* GetBingo(int number) { return FindEntry(BingoItems, number); }
    void GetBingoItem(int number);
    // Takes as many tickets as there are draws.
    void PlusMilestone(int draws);
    bool CheckClaimedRow(int id) const { return Contains(rowClaimed, id); }
    bool CheckClaimedColumn(int id) const { return Contains(columnClaimed, id); }
    void ADDRowClaimed(int id);
    void ADDColumnClaimed(int id);
    void ClaimUpLeftToDownRightDiagonal();
    void ClaimUpRightToDownLeftDiagonal();
    BingoMilestoneRewardSave* GetMilestone(int id) { return FindEntry(Milestones, id); }
    // Marks it claimed and gives its reward, which whoever asked may show. Nothing if it was claimed before.
    std::vector<LootData> ClaimMilestone(int id);
    // Opens for him the chests that he has reached.
    void GrantUnclaimed();
    void Fix() override;

private:
    void ClearCard();
};

class MissionBingoSave : public EventMissionsSave<BingoMissionType, Base::BingoMissionTable, On::CompleteMissionBingo> {
};
class PackageBingoSave : public EventPackagesSave<Base::BingoPackageTable, On::OnBuyBingoPackageSuccesfull> {};

namespace Save {
extern BingoSave Bingo;
extern ::MissionBingoSave MissionBingoSave;
extern ::PackageBingoSave PackageBingoSave;
}  // namespace Save
