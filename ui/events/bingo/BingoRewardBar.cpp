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

// Fills a bar with the rewards for lines of the given types, in the order of the table.
void FillBar(const Object& bar, const std::vector<BingoType>& lineTypes) {
    const auto& slots = bar.Children();
    size_t slotIndex = 0;
    std::map<BingoType, int> shownLineCount;
    for (auto& line : Base::BingoRewardTable) {
        const bool isShownInBar = slotIndex < slots.size() && Contains(lineTypes, line.Type);
        if (isShownInBar) {
            const int lineIndex = shownLineCount[line.Type];
            ShowReward(*slots[slotIndex], line.Reward, IsBingoLineRewardClaimed(line.Type, lineIndex));
            shownLineCount[line.Type]++;
            slotIndex++;
        }
    }
}
}  // namespace

void BingoRewardBar::OnWake() { Listen(On::OnGetBingo, &BingoRewardBar::SpawnBingoItem); }

void BingoRewardBar::SpawnBingoItem() {
    FillBar(*bingoUpContent, {Up, LeftToDownRightDiagonalUP, RightToDownLeftDiagonalUP});
    FillBar(*bingoLeftContent, {Left});
    FillBar(*bingoRightContent, {Right});
}
