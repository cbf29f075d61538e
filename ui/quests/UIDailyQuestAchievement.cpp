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
Destination WayOf(DailyQuestType quest) {
    using enum DailyQuestType;
    if (quest == OpenChest) return Destination::Chests;
    if (quest == UpgradeEquipment) return Destination::Hero;
    return quest == PlayBattle || quest == DefeatEnemy ? Destination::Play : Destination::ClosePanel;
}

std::vector<Goal> Quests() {
    std::vector<Goal> goals;
    for (auto& quest : Base::QuestDaily)
        goals.push_back({.Id = quest.Id,
                         .Text = FormatGoalText("DailyQuest/" + NameOf(quest.Type), quest.Target),
                         .Current = uint64_t(Save::QuestDaily.DicQuestDailyValue[quest.Type]),
                         .Target = uint64_t(quest.Target),
                         .Rewards = {quest.Rewards.front()},
                         .IsClaimed = Save::QuestDaily.StateReward.at(quest.Id),
                         .HasDestination = true});
    return goals;
}

std::vector<Goal> Achievements() {
    std::vector<Goal> goals;
    for (auto& row : Base::Achievement) {
        AchievementData& data = Save::Achievement.DicDataAchievement[row.Type];
        size_t step = std::min(size_t(data.Index), row.Target.size() - 1);
        goals.push_back({.Id = int(row.Type),
                         .Text = FormatGoalText("Achievement/" + NameOf(row.Type), row.Target[step]),
                         .Current = data.Current,
                         .Target = uint64_t(row.Target[step]),
                         .Rewards = {row.Rewards[std::min(step, row.Rewards.size() - 1)]},
                         .IsClaimed = size_t(data.Index) >= row.Target.size(),
                         .IsAchievement = true});
    }
    return goals;
}

// What can be claimed comes first, what is over last.
auto Place(const Goal& goal) { return std::pair(!goal.CanClaim(), goal.IsClaimed); }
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
    std::vector<Goal> all = showsAchievements ? Achievements() : Quests();
    if (showsAchievements) SortAchievements(all);
    else std::ranges::stable_sort(all, {}, Place);
    FillRows(*goals, *prbItem, all, [](UIGoal& item, const Goal& goal) { item.Set(goal); });
    pingDailyQuest->SetActive(std::ranges::any_of(Quests(), &Goal::CanClaim));
    pingAchievement->SetActive(std::ranges::any_of(Achievements(), &Goal::CanClaim));
}

// Among equals the order of the last time holds, so that one does not jump away when it is claimed.
void UIDailyQuestAchievement::SortAchievements(std::vector<Goal>& all) {
    std::ranges::stable_sort(all, {}, [&](const Goal& goal) {
        return std::pair(Place(goal), std::ranges::find(achievementOrder, goal.Id));
    });
    achievementOrder.clear();
    for (const Goal& goal : all) achievementOrder.push_back(goal.Id);
}

void UIDailyQuestAchievement::Claim(int id) {
    std::vector<Goal> all = showsAchievements ? Achievements() : Quests();
    auto goal = std::ranges::find(all, id, &Goal::Id);
    if (!goal->CanClaim()) return;
    if (showsAchievements) Save::Achievement.Accept(AchievementType(id));
    else Save::QuestDaily.Accept(id);
    Save::MarkChanged();
    Rewards::Grant(goal->Rewards, showsAchievements ? "Achievement" : "Daily Quest");
    if (showsAchievements) On::ClaimAchievement.Post();
    else On::ClaimDailyQuest.Post();
}

void UIDailyQuestAchievement::OpenDestinationOf(int id) {
    On::GoFromDailyQuestAchievement.Post();
    Hide();
    OpenDestination(WayOf(Base::QuestDaily[id].Type));
    On::ClickGoOnDailyQuest.Post(Base::QuestDaily[id].Type);
}

namespace {
// Something can be claimed.
class UINotiMission : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(Quests(), &Goal::CanClaim) || std::ranges::any_of(Achievements(), &Goal::CanClaim);
    }
};
COMPONENT(UINotiMission, UINoti)
}  // namespace

COMPONENT(UIDailyQuestAchievement, UIBackableView)
