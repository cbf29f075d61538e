#include "ui/events/hub/UIEventSelectLevel.h"

#include "engine/base/Format.h"
#include "panels/rewards/UIRewardItem.h"
#include "ui/events/hub/EventScreen.h"

COMPONENT(UIEventSelectLevel, UIBackableView)

void UIEventSelectLevel::Show() {
    if (IsActive()) return;
    const EventRun& run = Owner().FindInParents<EventScreen>()->Spec().Run;
    txtEasyValue->SetText(Format("X {0}", run.DropMul(Difficulty::Easy)));
    txtMediumValue->SetText(Format("X {0}", run.DropMul(Difficulty::Medium)));
    txtHardValue->SetText(Format("X {0}", run.DropMul(Difficulty::Hard)));
    if (prizeMedium) UIRewardItem::ShowAll(run.Prize(Difficulty::Medium), *prizeMedium);
    if (prizeHard) UIRewardItem::ShowAll(run.Prize(Difficulty::Hard), *prizeHard);
    UIBackableView::Show();
}

void UIEventSelectLevel::OnSelectLevel(Difficulty difficulty) {
    Hide();
    Owner().FindInParents<EventScreen>()->OnPlay(difficulty);
}
