#pragma once
#include "engine/screen/Scroll.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "ui/quests/Goal.h"

// Shows the daily quests and the achievements. Goals with a reward to claim come first.
class UIDailyQuestAchievement : public RecordView<UIBackableView>, public GoalList {
public:
    Scroll* scroll = nullptr;
    Object* goals = nullptr;
    const Template* prbItem = nullptr;
    Object *questButton = nullptr, *achievementButton = nullptr;  // highlights of the two tabs
    Object *pingDailyQuest = nullptr, *pingAchievement = nullptr;
    Text* txtTittle = nullptr;
    FIELDS_AFTER(UIBackableView, scroll, goals, prbItem, questButton, achievementButton, pingDailyQuest,
                 pingAchievement, txtTittle)
    ACTIONS(ShowQuests, ShowAchievements)

    void Show() override;
    void ShowQuests() { ShowGoals(GoalKind::Quests); }
    void ShowAchievements() { ShowGoals(GoalKind::Achievements); }
    void ClaimGoalReward(int goalId) override;
    void OpenScreenForGoal(int goalId) override;

private:
    // Clear names for the parts of the panel.
    Object& QuestTabHighlight() const { return *questButton; }
    Object& AchievementTabHighlight() const { return *achievementButton; }
    Object& QuestDot() const { return *pingDailyQuest; }
    Object& AchievementDot() const { return *pingAchievement; }
    Text& Title() const { return *txtTittle; }
    const Template& RowTemplate() const { return *prbItem; }

    enum class GoalKind { Quests, Achievements };
    void ShowGoals(GoalKind kind);
    bool ShowsAchievements() const { return shownKind == GoalKind::Achievements; }
    std::vector<Goal> GetShownGoals() const;
    void Redraw() override;
    void SortAchievementsAndRememberOrder(std::vector<Goal>& achievements);

    GoalKind shownKind = GoalKind::Quests;
    std::vector<int> achievementOrder;  // IDs in the order in which they were last shown
};
