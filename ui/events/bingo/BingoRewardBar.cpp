#include "ui/events/bingo/BingoRewardBar.h"

#include "framework/Events.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Search.h"
#include "save/events/BingoDraw.h"

COMPONENT(BingoRewardBar);

namespace {
using enum BingoType;

void ShowReward(Object& slot, const LootData& reward, bool isGranted) {
    UIRewardItem::ReplaceIcons({reward}, slot);
    for (auto* icon : slot.FindComponentsInChildren<UIRewardItem>()) {
        if (isGranted) icon->Gray();
        icon->ShowCheck(isGranted);
    }
}

// A row, column or diagonal of the bingo card.
struct BingoLine {
    BingoType Type;
    int Index;  // index among the lines of this type
    const LootData* Reward;
};

// Returns all lines of these types, in the order of the table.
std::vector<BingoLine> GetLinesOfTypes(const std::vector<BingoType>& lineTypes) {
    std::vector<BingoLine> lines;
    for (const BingoRewardEntity& row : Base::BingoRewardTable) {
        const int lineIndex = int(std::ranges::count(lines, row.Type, &BingoLine::Type));
        if (Contains(lineTypes, row.Type)) lines.push_back({row.Type, lineIndex, &row.Reward});
    }
    return lines;
}

// Shows the reward of each line in one of the slots in `slotRow`.
void ShowLineRewards(const Object& slotRow, const std::vector<BingoLine>& lines) {
    const auto& slots = slotRow.Children();
    const size_t shownLineCount = std::min(slots.size(), lines.size());
    for (size_t i = 0; i < shownLineCount; i++) {
        const BingoLine& line = lines[i];
        ShowReward(*slots[i], *line.Reward, IsBingoLineRewardClaimed(line.Type, line.Index));
    }
}
}  // namespace

void BingoRewardBar::OnWake() { Listen(On::OnGetBingo, &BingoRewardBar::SpawnBingoItem); }

void BingoRewardBar::SpawnBingoItem() {
    ShowLineRewards(*bingoUpContent, GetLinesOfTypes({Up, LeftToDownRightDiagonalUP, RightToDownLeftDiagonalUP}));
    ShowLineRewards(*bingoLeftContent, GetLinesOfTypes({Left}));
    ShowLineRewards(*bingoRightContent, GetLinesOfTypes({Right}));
}
