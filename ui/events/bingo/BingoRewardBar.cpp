#include "ui/events/bingo/BingoRewardBar.h"

#include "framework/Events.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/events/BingoDraw.h"

COMPONENT(BingoRewardBar)

namespace {
using enum BingoType;

// Shows the rewards of those kinds on the places of one bar, in the order of their table.
void FillBar(const Object& bar, const std::vector<BingoType>& kinds) {
    auto& places = bar.Children();
    std::map<BingoType, int> shown;  // rewards of each kind so far
    auto place = places.begin();
    for (auto& line : Base::BingoRewardTable) {
        if (std::ranges::count(kinds, line.Type) == 0 || place == places.end()) continue;
        bool isPaid = IsBingoLinePaid(line.Type, shown[line.Type]);
        shown[line.Type]++;
        UIRewardItem::ShowAll({line.Reward}, **place);
        for (auto* icon : (*place)->FindAllInChildren<UIRewardItem>()) {
            if (isPaid) icon->Gray();
            icon->ShowCheck(isPaid);
        }
        ++place;
    }
}
}  // namespace

void BingoRewardBar::OnWake() { Listen(On::OnGetBingo, &BingoRewardBar::SpawnBingoItem); }

void BingoRewardBar::SpawnBingoItem() {
    FillBar(*bingoUpContent, {Up, LeftToDownRightDiagonalUP, RightToDownLeftDiagonalUP});
    FillBar(*bingoLeftContent, {Left});
    FillBar(*bingoRightContent, {Right});
}
