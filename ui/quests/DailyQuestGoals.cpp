#include "ui/quests/DailyQuestGoals.h"

#include "framework/Events.h"
#include "panels/rewards/Rewards.h"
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
    return {.Id = quest.Id,
            .Text = FormatGoalText("DailyQuest/" + GetEnumName(quest.Type), quest.Target),
            .Current = uint64_t(Save::QuestDaily.DicQuestDailyValue[quest.Type]),
            .Target = uint64_t(quest.Target),
            .Rewards = {quest.Rewards.front()},  // the game ignores further rewards in the table
            .IsClaimed = Save::QuestDaily.StateReward.at(quest.Id),
            .HasDestination = true};
}
}  // namespace

std::vector<Goal> DailyQuestGoals::GetAll() {
    std::vector<Goal> quests;
    for (const QuestDailyEntity& quest : Base::QuestDaily) quests.push_back(CreateGoal(quest));
    return quests;
}

void DailyQuestGoals::Claim(const Goal& quest) {
    Save::QuestDaily.Accept(quest.Id);
    Save::MarkRecordsChanged();
    Rewards::GrantAndShow(quest.Rewards, "Daily Quest");
    On::ClaimDailyQuest.Post();
}

void DailyQuestGoals::OpenScreen(int questId) {
    const DailyQuestType questType = Base::QuestDaily[questId].Type;
    OpenMenuScreen(GetDestination(questType));
    On::ClickGoOnDailyQuest.Post(questType);
}
