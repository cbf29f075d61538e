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
    const auto tappedType = RookieMissionType(goalId);
    const std::vector<RookieMissionProgress> missionsOfDay = Save::Rookie.GetMissionsOfDay(selectedDay);
    const auto mission = std::ranges::find_if(missionsOfDay, [tappedType](const RookieMissionProgress& progress) {
        return progress.Mission->Type == tappedType;
    });
    if (mission != missionsOfDay.end() && mission->CanClaim()) GrantMissionReward(*mission->Mission);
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
    FillRows(*missions, MissionTemplate(), missionsOfDay, showMission);
}

void UIRookie::ShowPointsAndRewards() {
    txtPoint->SetText(std::to_string(Save::Rookie.Point));
    imgProgress->SetValue(float(Save::Rookie.Point), float(Base::GetMaxRookiePoints()));
    auto showReward = [this](UIRewardRookie& rewardView, const PlacedReward& placedReward) {
        PlaceReward(rewardView, *placedReward.Reward, placedReward.SideOfBar);
        rewardView.Set(*placedReward.Reward);
    };
    FillRows(RewardArea().Owner(), RewardTemplate(), GetPlacedRewards(), showReward);
}

// The rewards alternate between both sides of the progress bar, so that neighbors do not overlap.
std::vector<UIRookie::PlacedReward> UIRookie::GetPlacedRewards() {
    std::vector<PlacedReward> placedRewards;
    for (const RookieRewardEntity& reward : Base::RookieReward) {
        const bool isEven = placedRewards.size() % 2 == 0;
        placedRewards.push_back({.Reward = &reward, .SideOfBar = isEven ? Side::Above : Side::Below});
    }
    return placedRewards;
}

// Places a reward beside the progress bar, at the position of its required points. A line connects it with the bar. The
// last reward is at the end of the bar.
void UIRookie::PlaceReward(UIRewardRookie& rewardView, const RookieRewardEntity& reward, Side sideOfBar) {
    const int maxPoints = Base::GetMaxRookiePoints();
    const bool isLastReward = reward.Point == maxPoints;
    const float offsetFromBar = sideOfBar == Side::Above ? -RewardArea().H / 2 : RewardArea().H / 2;
    Box& box = *rewardView.GetComponent<Box>();
    box.X = (float(reward.Point) / float(maxPoints) - .5f) * RewardArea().W;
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
