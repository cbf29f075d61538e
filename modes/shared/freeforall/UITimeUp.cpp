#include "modes/shared/freeforall/UITimeUp.h"

#include "engine/screen/FillRows.h"
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/shared/freeforall/RankTimeUp.h"

COMPONENT(UITimeUp, UIBackableView);

namespace {
Color GetNameColor(const Hero& hero) {
    constexpr Color yellow{.933f, .863f, .176f}, white{1, 1, 1};
    return hero.IsPlayer ? yellow : white;
}
}  // namespace

void UITimeUp::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    FillRows(*contentScroll, *rankTimeUpPrb, FreeForAll::GetCurrent()->GetRanking(),
             [](RankTimeUp& row, const Hero* hero) { row.Set(*hero, GetNameColor(*hero)); });
}

void UITimeUp::TapToContinue() {
    if (!IsActive()) return;
    Hide();
    OnContinue();
}

bool UITimeUp::AndroidBackClick() {
    TapToContinue();
    return false;
}
