#include "ui/events/hub/UIEventSelectLevel.h"

#include "engine/base/Format.h"
#include "panels/rewards/UIRewardItem.h"
#include "ui/events/hub/EventScreen.h"

COMPONENT(UIEventSelectLevel, UIBackableView)

void UIEventSelectLevel::Show() {
    if (IsActive()) return;
    const EventRun& run = Owner().GetAbove<EventScreen>()->Spec().Run;
    txtEasyValue->Set(Format("X {0}", run.DropMul(Difficulty::Easy)));
    txtMediumValue->Set(Format("X {0}", run.DropMul(Difficulty::Medium)));
    txtHardValue->Set(Format("X {0}", run.DropMul(Difficulty::Hard)));
    if (prizeMedium) UIRewardItem::ShowAll(run.Prize(Difficulty::Medium), *prizeMedium);
    if (prizeHard) UIRewardItem::ShowAll(run.Prize(Difficulty::Hard), *prizeHard);
    UIBackableView::Show();
}

void UIEventSelectLevel::OnSelectLevel(Difficulty difficulty) {
    Hide();
    Owner().GetAbove<EventScreen>()->OnPlay(difficulty);
}
