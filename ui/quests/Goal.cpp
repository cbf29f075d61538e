#include "ui/quests/Goal.h"

#include "framework/Texts.h"

void UIGoal::Set(const Goal& goal) {
    id = goal.Id;
    txtDes->Set(goal.Text);
    txtProgress->Set(MathExtension::Show(double(goal.Current)) + "/" + MathExtension::Show(double(goal.Target)));
    bar->Set(float(std::min(goal.Current, goal.Target)), float(goal.Target));
    UIRewardItem::ShowAll(goal.Rewards, *rewards);
    btnClaim->SetActive(goal.CanClaim());
    btnGo->SetActive(!goal.IsTaken && !goal.CanClaim() && goal.HasWay);
    tick->SetActive(goal.IsTaken);
    done->SetActive(goal.IsTaken);
}

void UIGoal::OnClickGo() { Owner().GetAbove<GoalList>()->Go(id); }
void UIGoal::OnClickClaim() { Owner().GetAbove<GoalList>()->Claim(id); }

COMPONENT(UIGoal)
