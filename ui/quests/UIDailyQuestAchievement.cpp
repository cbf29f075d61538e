// The panel with the daily quests and the achievements. Both are lists of goals with rewards.
#include "ui/quests/UIDailyQuestAchievement.h"

#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "ui/quests/AchievementGoals.h"
#include "ui/quests/DailyQuestGoals.h"

namespace {
// Returns a sort key. Goals with a reward to claim come first, completed goals last.
auto GetSortKey(const Goal& goal) { return std::pair(!goal.CanClaim(), goal.IsClaimed); }
}  // namespace

void UIDailyQuestAchievement::Show() {
    UIBackableView::Show();
    ShowQuests();
}

void UIDailyQuestAchievement::ShowQuestsOrAchievements(bool showAchievements) {
    showsAchievements = showAchievements;
    questButton->SetActive(!showsAchievements);
    achievementButton->SetActive(showsAchievements);
    txtTittle->SetTerm(showsAchievements ? "Achievement" : "Daily Quest");
    scroll->SetOffset(0);
    Redraw();
}

void UIDailyQuestAchievement::Redraw() {
    std::vector<Goal> quests = DailyQuestGoals::GetAll(), achievements = AchievementGoals::GetAll();
    pingDailyQuest->SetActive(std::ranges::any_of(quests, &Goal::CanClaim));
    pingAchievement->SetActive(std::ranges::any_of(achievements, &Goal::CanClaim));
    if (showsAchievements) {
        SortAchievements(achievements);
        ShowGoals(achievements);
    } else {
        std::ranges::stable_sort(quests, {}, GetSortKey);
        ShowGoals(quests);
    }
}

void UIDailyQuestAchievement::ShowGoals(const std::vector<Goal>& sortedGoals) {
    FillRows(*goals, *prbItem, sortedGoals, [](UIGoal& row, const Goal& goal) { row.ShowGoal(goal); });
}

// Sorts the achievements. Goals with equal sort keys keep the order in which the player has seen them before.
void UIDailyQuestAchievement::SortAchievements(std::vector<Goal>& achievements) {
    auto getPreviousPosition = [this](const Goal& achievement) {
        return std::ranges::find(achievementOrder, achievement.Id) - achievementOrder.begin();
    };
    std::ranges::stable_sort(achievements, {}, getPreviousPosition);
    std::ranges::stable_sort(achievements, {}, GetSortKey);
    achievementOrder.clear();
    for (const Goal& achievement : achievements) achievementOrder.push_back(achievement.Id);
}

void UIDailyQuestAchievement::ClaimGoalReward(int goalId) {
    const std::vector<Goal> shownGoals = showsAchievements ? AchievementGoals::GetAll() : DailyQuestGoals::GetAll();
    const auto goal = std::ranges::find(shownGoals, goalId, &Goal::Id);
    if (goal == shownGoals.end() || !goal->CanClaim()) return;
    if (showsAchievements) AchievementGoals::Claim(*goal);
    else DailyQuestGoals::Claim(*goal);
}

void UIDailyQuestAchievement::OpenScreenForGoal(int questId) {
    On::GoFromDailyQuestAchievement.Post();
    Hide();
    DailyQuestGoals::OpenScreen(questId);
}

COMPONENT(UIDailyQuestAchievement, UIBackableView);
