#include "modes/shared/freeforall/UITimeUp.h"

#include "engine/screen/FillRows.h"
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/shared/freeforall/RankTimeUp.h"

COMPONENT(UITimeUp, UIBackableView)

void UITimeUp::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    FillRows(*contentScroll, *rankTimeUpPrb, FreeForAll::GetCurrent()->GetRanking(),
             [](RankTimeUp& row, const Hero* hero) {
                 constexpr Color ownYellow{.933f, .863f, .176f}, white{1, 1, 1};
                 row.Set(*hero, hero->IsPlayer ? ownYellow : white);
             });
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
