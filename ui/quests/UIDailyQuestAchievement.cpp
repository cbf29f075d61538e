#include "ui/quests/UIDailyQuestAchievement.h"

#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "panels/UINoti.h"
#include "panels/rewards/Rewards.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/Quest.h"
#include "ui/menu/Destination.h"

namespace {
MenuScreen GetDestination(DailyQuestType questType) {
    switch (questType) {
        case DailyQuestType::OpenChest:
            return MenuScreen::Chests;
        case DailyQuestType::UpgradeEquipment:
            return MenuScreen::Hero;
        case DailyQuestType::PlayBattle:
        case DailyQuestType::DefeatEnemy:
            return MenuScreen::Play;
        default:
            return MenuScreen::PreviousScreen;
    }
}

Goal CreateGoal(const QuestDailyEntity& quest) {
    const int progress = Save::QuestDaily.DicQuestDailyValue[quest.Type];
    const bool isClaimed = Save::QuestDaily.StateReward.at(quest.Id);
    const LootData& grantedReward = quest.Rewards.front();  // the game ignores further rewards in the table
    return {.Id = quest.Id,
            .Text = FormatGoalText("DailyQuest/" + GetEnumName(quest.Type), quest.Target),
            .Current = uint64_t(progress),
            .Target = uint64_t(quest.Target),
            .Rewards = {grantedReward},
            .IsClaimed = isClaimed,
            .HasDestination = true};
}

std::vector<Goal> GetQuests() {
    std::vector<Goal> quests;
    for (auto& quest : Base::QuestDaily) quests.push_back(CreateGoal(quest));
    return quests;
}

// Returns the next step of an achievement, or its last step if the player has claimed all of them.
Goal CreateGoal(const AchievementEntity& achievement) {
    const AchievementData& progress = Save::Achievement.DicDataAchievement[achievement.Type];
    const size_t claimedStepCount = size_t(progress.Index);
    const size_t lastStep = achievement.Target.size() - 1;
    const size_t shownStep = std::min(claimedStepCount, lastStep);
    const auto target = achievement.Target[shownStep];
    const size_t lastRewardIndex = achievement.Rewards.size() - 1;  // a shorter list repeats its last reward
    return {.Id = int(achievement.Type),
            .Text = FormatGoalText("Achievement/" + GetEnumName(achievement.Type), target),
            .Current = progress.Current,
            .Target = uint64_t(target),
            .Rewards = {achievement.Rewards[std::min(shownStep, lastRewardIndex)]},
            .IsClaimed = claimedStepCount > lastStep,
            .ShowsDisabledClaimButton = true};
}

std::vector<Goal> GetAchievements() {
    std::vector<Goal> achievements;
    for (const AchievementEntity& achievement : Base::Achievement) achievements.push_back(CreateGoal(achievement));
    return achievements;
}

void ClaimAchievement(const Goal& achievement) {
    Save::Achievement.Accept(AchievementType(achievement.Id));
    Save::MarkRecordsChanged();
    Rewards::GrantAndShow(achievement.Rewards, "Achievement");
    On::ClaimAchievement.Post();
}

void ClaimQuest(const Goal& quest) {
    Save::QuestDaily.Accept(quest.Id);
    Save::MarkRecordsChanged();
    Rewards::GrantAndShow(quest.Rewards, "Daily Quest");
    On::ClaimDailyQuest.Post();
}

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
    std::vector<Goal> quests = GetQuests(), achievements = GetAchievements();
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

// Sorts the achievements. Goals with equal sort keys keep their previous order.
void UIDailyQuestAchievement::SortAchievements(std::vector<Goal>& achievements) {
    auto getSortKey = [this](const Goal& achievement) {
        const auto previousPosition = std::ranges::find(achievementOrder, achievement.Id);
        return std::pair(GetSortKey(achievement), previousPosition);
    };
    std::ranges::stable_sort(achievements, {}, getSortKey);
    achievementOrder.clear();
    for (const Goal& achievement : achievements) achievementOrder.push_back(achievement.Id);
}

void UIDailyQuestAchievement::ClaimGoalReward(int goalId) {
    const std::vector<Goal> shownGoals = showsAchievements ? GetAchievements() : GetQuests();
    const auto goal = std::ranges::find(shownGoals, goalId, &Goal::Id);
    if (!goal->CanClaim()) return;
    if (showsAchievements) ClaimAchievement(*goal);
    else ClaimQuest(*goal);
}

void UIDailyQuestAchievement::OpenScreenForGoal(int questId) {
    const DailyQuestType questType = Base::QuestDaily[questId].Type;
    On::GoFromDailyQuestAchievement.Post();
    Hide();
    OpenMenuScreen(GetDestination(questType));
    On::ClickGoOnDailyQuest.Post(questType);
}

namespace {
// A dot that is visible if the player can claim a quest or an achievement.
class UINotiMission : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(GetQuests(), &Goal::CanClaim) ||
               std::ranges::any_of(GetAchievements(), &Goal::CanClaim);
    }
};
COMPONENT(UINotiMission, UINoti);
}  // namespace

COMPONENT(UIDailyQuestAchievement, UIBackableView);
