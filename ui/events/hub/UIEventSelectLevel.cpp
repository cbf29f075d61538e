#include "ui/events/hub/UIEventSelectLevel.h"

#include "engine/base/Format.h"
#include "panels/rewards/UIRewardItem.h"
#include "ui/events/hub/EventScreen.h"

COMPONENT(UIEventSelectLevel, UIBackableView)

void UIEventSelectLevel::Show() {
    if (IsActive()) return;
    const EventRun& run = Owner().FindComponentInParents<EventScreen>()->GetSpec().Run;
    txtEasyValue->SetText(Format("X {0}", run.GetDropMultiplier(Difficulty::Easy)));
    txtMediumValue->SetText(Format("X {0}", run.GetDropMultiplier(Difficulty::Medium)));
    txtHardValue->SetText(Format("X {0}", run.GetDropMultiplier(Difficulty::Hard)));
    if (prizeMedium) UIRewardItem::ReplaceIcons(run.GetPrizes(Difficulty::Medium), *prizeMedium);
    if (prizeHard) UIRewardItem::ReplaceIcons(run.GetPrizes(Difficulty::Hard), *prizeHard);
    UIBackableView::Show();
}

void UIEventSelectLevel::OnSelectLevel(Difficulty difficulty) {
    Hide();
    Owner().FindComponentInParents<EventScreen>()->StartRun(difficulty);
}
