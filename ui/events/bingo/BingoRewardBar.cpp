#include "ui/events/bingo/BingoRewardBar.h"

#include "framework/Events.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/events/BingoDraw.h"

COMPONENT(BingoRewardBar)

namespace {
using enum BingoType;

// Fills a bar with the rewards for lines of the given types, in the order of the table.
void FillBar(const Object& bar, const std::vector<BingoType>& types) {
    auto& slots = bar.Children();
    std::map<BingoType, int> shownCount;  // number of rewards shown so far, by type
    auto slot = slots.begin();
    for (auto& line : Base::BingoRewardTable) {
        if (slot == slots.end()) break;
        bool isInBar = std::ranges::count(types, line.Type) > 0;
        if (!isInBar) continue;
        bool isGranted = IsBingoLineRewardClaimed(line.Type, shownCount[line.Type]);
        shownCount[line.Type]++;
        UIRewardItem::ReplaceIcons({line.Reward}, **slot);
        for (auto* icon : (*slot)->FindComponentsInChildren<UIRewardItem>()) {
            if (isGranted) icon->Gray();
            icon->ShowCheck(isGranted);
        }
        ++slot;
    }
}
}  // namespace

void BingoRewardBar::OnWake() { Listen(On::OnGetBingo, &BingoRewardBar::SpawnBingoItem); }

void BingoRewardBar::SpawnBingoItem() {
    FillBar(*bingoUpContent, {Up, LeftToDownRightDiagonalUP, RightToDownLeftDiagonalUP});
    FillBar(*bingoLeftContent, {Left});
    FillBar(*bingoRightContent, {Right});
}
