// The panel with the daily quests and the achievements. Both are lists of goals with rewards, and only one of them is
// visible at a time. Goals with a reward to claim come first, and completed goals last.
#include "ui/quests/UIDailyQuestAchievement.h"

#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "ui/quests/AchievementGoals.h"
#include "ui/quests/DailyQuestGoals.h"

namespace {
void SortGoals(std::vector<Goal>& goals) {
    std::ranges::stable_sort(goals, {}, [](const Goal& goal) { return std::pair(!goal.CanClaim(), goal.IsClaimed); });
}

bool HasClaimableReward(const std::vector<Goal>& goals) { return std::ranges::any_of(goals, &Goal::CanClaim); }
}  // namespace

void UIDailyQuestAchievement::Show() {
    UIBackableView::Show();
    ShowQuests();
}

void UIDailyQuestAchievement::ShowGoals(GoalKind kind) {
    shownKind = kind;
    QuestTabHighlight().SetActive(kind == GoalKind::Quests);
    AchievementTabHighlight().SetActive(kind == GoalKind::Achievements);
    Title().SetTerm(kind == GoalKind::Achievements ? "Achievement" : "Daily Quest");
    scroll->SetOffset(0);
    Redraw();
}

std::vector<Goal> UIDailyQuestAchievement::GetShownGoals() const {
    return ShowsAchievements() ? AchievementGoals::GetAll() : DailyQuestGoals::GetAll();
}

void UIDailyQuestAchievement::Redraw() {
    std::vector<Goal> shownGoals = GetShownGoals();
    if (ShowsAchievements()) SortAchievementsAndRememberOrder(shownGoals);
    else SortGoals(shownGoals);
    FillRows(*goals, RowTemplate(), shownGoals, [](UIGoal& row, const Goal& goal) { row.ShowGoal(goal); });
    QuestDot().SetActive(HasClaimableReward(DailyQuestGoals::GetAll()));
    AchievementDot().SetActive(HasClaimableReward(AchievementGoals::GetAll()));
}

// Sorts the achievements. When the player claims a reward, the next step of the same achievement replaces it. So that
// the other rows do not jump, achievements of equal priority keep the order in which the player has seen them before.
void UIDailyQuestAchievement::SortAchievementsAndRememberOrder(std::vector<Goal>& achievements) {
    auto getPreviousPosition = [this](const Goal& achievement) {
        return std::ranges::find(achievementOrder, achievement.Id) - achievementOrder.begin();
    };
    std::ranges::stable_sort(achievements, {}, getPreviousPosition);
    SortGoals(achievements);
    achievementOrder.clear();
    for (const Goal& achievement : achievements) achievementOrder.push_back(achievement.Id);
}

void UIDailyQuestAchievement::ClaimGoalReward(int goalId) {
    const std::vector<Goal> shownGoals = GetShownGoals();
    const auto goal = std::ranges::find(shownGoals, goalId, &Goal::Id);
    if (goal == shownGoals.end() || !goal->CanClaim()) return;
    if (ShowsAchievements()) AchievementGoals::Claim(*goal);
    else DailyQuestGoals::Claim(*goal);
}

void UIDailyQuestAchievement::OpenScreenForGoal(int questId) {
    On::GoFromDailyQuestAchievement.Post();
    Hide();
    DailyQuestGoals::OpenScreen(questId);
}

COMPONENT(UIDailyQuestAchievement, UIBackableView);
