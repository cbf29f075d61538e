#include "ui/events/hub/UIEventSelectLevel.h"

#include "engine/base/Format.h"
#include "panels/rewards/UIRewardItem.h"
#include "ui/events/hub/EventScreen.h"

COMPONENT(UIEventSelectLevel, UIBackableView);

void UIEventSelectLevel::Show() {
    if (IsActive()) return;
    ShowDropMultiplier(*txtEasyValue, Difficulty::Easy);
    ShowDropMultiplier(*txtMediumValue, Difficulty::Medium);
    ShowDropMultiplier(*txtHardValue, Difficulty::Hard);
    if (prizeMedium) UIRewardItem::ReplaceIcons(GetRun().GetPrizes(Difficulty::Medium), *prizeMedium);
    if (prizeHard) UIRewardItem::ReplaceIcons(GetRun().GetPrizes(Difficulty::Hard), *prizeHard);
    UIBackableView::Show();
}

void UIEventSelectLevel::ShowDropMultiplier(Text& label, Difficulty difficulty) {
    label.SetText(Format("X {0}", GetRun().GetDropMultiplier(difficulty)));
}

const EventRun& UIEventSelectLevel::GetRun() const {
    return Owner().FindComponentInParents<EventScreen>()->GetSpec().Run;
}

void UIEventSelectLevel::OnSelectLevel(Difficulty selectedDifficulty) {
    Hide();
    Owner().FindComponentInParents<EventScreen>()->StartRun(selectedDifficulty);
}
