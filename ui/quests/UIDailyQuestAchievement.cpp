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
Destination GetDestination(DailyQuestType quest) {
    using enum DailyQuestType;
    if (quest == OpenChest) return Destination::Chests;
    if (quest == UpgradeEquipment) return Destination::Hero;
    return quest == PlayBattle || quest == DefeatEnemy ? Destination::Play : Destination::ClosePanel;
}

std::vector<Goal> GetQuests() {
    std::vector<Goal> goals;
    for (auto& quest : Base::QuestDaily)
        goals.push_back({.Id = quest.Id,
                         .Text = FormatGoalText("DailyQuest/" + GetEnumName(quest.Type), quest.Target),
                         .Current = uint64_t(Save::QuestDaily.DicQuestDailyValue[quest.Type]),
                         .Target = uint64_t(quest.Target),
                         .Rewards = {quest.Rewards.front()},
                         .IsClaimed = Save::QuestDaily.StateReward.at(quest.Id),
                         .HasDestination = true});
    return goals;
}

std::vector<Goal> GetAchievements() {
    std::vector<Goal> goals;
    for (auto& row : Base::Achievement) {
        AchievementData& data = Save::Achievement.DicDataAchievement[row.Type];
        size_t step = std::min(size_t(data.Index), row.Target.size() - 1);
        goals.push_back({.Id = int(row.Type),
                         .Text = FormatGoalText("Achievement/" + GetEnumName(row.Type), row.Target[step]),
                         .Current = data.Current,
                         .Target = uint64_t(row.Target[step]),
                         .Rewards = {row.Rewards[std::min(step, row.Rewards.size() - 1)]},
                         .IsClaimed = size_t(data.Index) >= row.Target.size(),
                         .IsAchievement = true});
    }
    return goals;
}

// Returns a sort key. Goals with a reward to claim come first, completed goals last.
auto GetSortKey(const Goal& goal) { return std::pair(!goal.CanClaim(), goal.IsClaimed); }
}  // namespace

void UIDailyQuestAchievement::Show() {
    UIBackableView::Show();
    ShowQuests();
}

void UIDailyQuestAchievement::ShowPage(bool showAchievements) {
    showsAchievements = showAchievements;
    questButton->SetActive(!showsAchievements);
    achievementButton->SetActive(showsAchievements);
    txtTittle->SetTerm(showsAchievements ? "Achievement" : "Daily Quest");
    scroll->SetOffset(0);
    Redraw();
}

void UIDailyQuestAchievement::Redraw() {
    std::vector<Goal> list = showsAchievements ? GetAchievements() : GetQuests();
    if (showsAchievements) SortAchievements(list);
    else std::ranges::stable_sort(list, {}, GetSortKey);
    FillRows(*goals, *prbItem, list, [](UIGoal& item, const Goal& goal) { item.ShowGoal(goal); });
    pingDailyQuest->SetActive(std::ranges::any_of(GetQuests(), &Goal::CanClaim));
    pingAchievement->SetActive(std::ranges::any_of(GetAchievements(), &Goal::CanClaim));
}

// Sorts the achievements. Goals with equal sort keys keep their previous order.
void UIDailyQuestAchievement::SortAchievements(std::vector<Goal>& achievements) {
    std::ranges::stable_sort(achievements, {}, [&](const Goal& goal) {
        return std::pair(GetSortKey(goal), std::ranges::find(achievementOrder, goal.Id));
    });
    achievementOrder.clear();
    for (const Goal& goal : achievements) achievementOrder.push_back(goal.Id);
}

void UIDailyQuestAchievement::ClaimGoalReward(int id) {
    std::vector<Goal> list = showsAchievements ? GetAchievements() : GetQuests();
    auto goal = std::ranges::find(list, id, &Goal::Id);
    if (!goal->CanClaim()) return;
    if (showsAchievements) Save::Achievement.Accept(AchievementType(id));
    else Save::QuestDaily.Accept(id);
    Save::MarkRecordsChanged();
    Rewards::GrantAndShow(goal->Rewards, showsAchievements ? "Achievement" : "Daily Quest");
    if (showsAchievements) On::ClaimAchievement.Post();
    else On::ClaimDailyQuest.Post();
}

void UIDailyQuestAchievement::OpenGoalDestination(int id) {
    On::GoFromDailyQuestAchievement.Post();
    Hide();
    OpenDestination(GetDestination(Base::QuestDaily[id].Type));
    On::ClickGoOnDailyQuest.Post(Base::QuestDaily[id].Type);
}

namespace {
// A dot that is visible if the player can claim a quest or an achievement.
class UINotiMission : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(GetQuests(), &Goal::CanClaim) ||
               std::ranges::any_of(GetAchievements(), &Goal::CanClaim);
    }
};
COMPONENT(UINotiMission, UINoti)
}  // namespace

COMPONENT(UIDailyQuestAchievement, UIBackableView)
