// The panel of the rookie event: a tab for each day with its missions, and a progress bar for the points that the
// missions earn. The rewards beside the bar belong to certain numbers of points.
#include "ui/events/rookie/UIRookie.h"

#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/quests/Rookie.h"
#include "ui/events/rookie/UIRewardRookie.h"
#include "ui/events/rookie/UIRookieItem.h"

COMPONENT(UIRookie, UIBackableView);

void UIRookie::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    Redraw();
    RunWhileOpen(UpdateEverySecond());
}

void UIRookie::Redraw() {
    ShowMissions();
    ShowPointsAndRewards();
}

void UIRookie::SelectDay(int day) {
    if (day == selectedDay) return;
    selectedDay = day;
    ShowMissions();
    MissionScroll().SetOffset(0);
}

// The rows of the missions are goals, see Goal.h. The ID of such a goal is the type of the mission, because each day
// has at most one mission of each type.
void UIRookie::ClaimGoalReward(int goalId) {
    for (const RookieMissionProgress& progress : Save::Rookie.GetMissionsOfDay(selectedDay)) {
        const bool isTappedMission = progress.Mission->Type == RookieMissionType(goalId);
        if (isTappedMission && progress.CanClaim()) GrantMissionReward(*progress.Mission);
    }
}

void UIRookie::GrantMissionReward(const RookieMissionEntity& mission) {
    Save::Rookie.ClaimMission(mission, selectedDay);
    Save::MarkRecordsChanged();
    On::ReceivedMissionRookie.Post(selectedDay);
    Rewards::GrantAndShow({mission.Reward[selectedDay].value()});
}

void UIRookie::OpenScreenForGoal(int goalId) {
    Hide();
    OpenMenuScreen(UIRookieItem::GetDestination(RookieMissionType(goalId)));
}

void UIRookie::ShowMissions() {
    for (int day = 0; day < int(tabs.size()); day++) tabs[day]->Set(day, day == selectedDay);
    std::vector<RookieMissionProgress> missionsOfDay = Save::Rookie.GetMissionsOfDay(selectedDay);
    std::ranges::stable_sort(missionsOfDay, {}, &RookieMissionProgress::IsReceived);  // claimed missions last
    auto showMission = [this](UIRookieItem& row, const RookieMissionProgress& progress) {
        row.Set(progress, selectedDay);
    };
    FillRows(*missions, *itemPrb, missionsOfDay, showMission);
}

void UIRookie::ShowPointsAndRewards() {
    txtPoint->SetText(std::to_string(Save::Rookie.Point));
    imgProgress->SetValue(float(Save::Rookie.Point), float(Base::GetMaxRookiePoints()));
    auto showReward = [this](UIRewardRookie& rewardView, const RookieRewardEntity& reward) {
        PlaceReward(rewardView, reward);
        rewardView.Set(reward);
    };
    FillRows(container->Owner(), *rewardPrb, Base::RookieReward, showReward);
}

// Places a reward beside the progress bar, at the position of its required points. Neighbors alternate between the
// upper and the lower side, so that they do not overlap. The last reward is at the end of the bar.
void UIRookie::PlaceReward(UIRewardRookie& rewardView, const RookieRewardEntity& reward) {
    const int maxPoints = Base::GetMaxRookiePoints();
    const bool isLastReward = reward.Point == maxPoints;
    const bool isAboveBar = reward.Id % 2 == 0;  // the IDs are consecutive
    const float offsetFromBar = isAboveBar ? -container->H / 2 : container->H / 2;
    Box& box = *rewardView.GetComponent<Box>();
    box.X = (float(reward.Point) / float(maxPoints) - .5f) * container->W;
    box.Y = isLastReward ? 0 : offsetFromBar;
    rewardView.line->Y = -box.Y;
    rewardView.line->Owner().SetActive(!isLastReward);
}

Routine UIRookie::UpdateEverySecond() {
    while (Save::Rookie.IsActive()) {
        const std::string timeLeft = Save::Rookie.FormatTimeLeft();
        txtTime->SetText(timeLeft);
        clock->SetActive(!timeLeft.empty());
        co_await Seconds(1);
    }
    ShowNotice("End_Event");
    Hide();
}
