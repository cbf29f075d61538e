#include "ui/events/bingo/BingoRewardBar.h"

#include "framework/Events.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Search.h"
#include "save/events/BingoDraw.h"

COMPONENT(BingoRewardBar)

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
    auto freeSlot = bar.Children().begin();
    std::map<BingoType, int> shownLineCount;
    for (auto& line : Base::BingoRewardTable) {
        if (freeSlot == bar.Children().end()) return;
        if (Contains(lineTypes, line.Type)) {
            const int lineIndex = shownLineCount[line.Type];
            ShowReward(**freeSlot, line.Reward, IsBingoLineRewardClaimed(line.Type, lineIndex));
            shownLineCount[line.Type]++;
            ++freeSlot;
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
