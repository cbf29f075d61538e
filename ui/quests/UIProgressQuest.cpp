// Displays the current chapter quest in the menu. Chapter quests must be completed in order.
#include "panels/RecordView.h"
#include "panels/rewards/Rewards.h"
#include "save/quests/Quest.h"
#include "ui/menu/Destination.h"
#include "ui/quests/Goal.h"

namespace {
// Types not listed here, such as PassLevel, lead to the Play screen.
MenuScreen GetDestination(QuestType quest) {
    using enum QuestType;
    if (quest == BuySilverChest) return MenuScreen::SilverChest;
    if (quest == BuyGoldenChest) return MenuScreen::RoyalChest;
    if (quest == UpgradeEquipment) return MenuScreen::Hero;
    return quest == UpgradeHero ? MenuScreen::HeroUpgrade : MenuScreen::Play;
}

// Serves as the GoalList that the row looks up among its parents, so `goal` has to sit below this
// component.
class UIProgressQuest : public RecordView<>, public GoalList {
public:
    UIGoal* goal = nullptr;
    FIELDS(goal)

    void ClaimGoalReward(int questId) override {
        if (!GetCurrentGoal().CanClaim()) return;
        // With 10 quests, claiming ID 9 sets isTakeAll instead of advancing, so Save::Quest.id
        // stays a valid index for GetCurrentGoal.
        const bool isLastQuest = questId + 1 >= Base::Quest.size();
        if (isLastQuest) Save::Quest.isTakeAll = true;
        else Save::Quest.NextQuest();
        Save::MarkRecordsChanged();
        // Looks the rewards up by questId, because the current quest may already be the next one.
        Rewards::GrantAndShow(Base::Quest[questId].Rewards, "Progress Quest");
    }

    // The ID doubles as an index into Base::Quest, so an entry's Id must equal its position.
    void OpenScreenForGoal(int id) override { OpenMenuScreen(GetDestination(Base::Quest[id].Type)); }

private:
    void Redraw() override { goal->ShowGoal(GetCurrentGoal()); }

    // Returns the current quest. It asks the player either to pass a level or to repeat an action.
    Goal GetCurrentGoal() const {
        const QuestEntity& quest = Base::Quest[Save::Quest.id];
        Goal currentGoal = quest.Type == QuestType::PassLevel ? CreateLevelGoal(quest) : CreateCountGoal(quest);
        currentGoal.Id = quest.Id;
        // The row shows just the first reward, while a claim grants the whole list, which must not
        // be empty.
        currentGoal.Rewards = {quest.Rewards.front()};
        // After the last quest, this makes CanClaim false and so prevents a second claim.
        currentGoal.IsClaimed = Save::Quest.isTakeAll;
        currentGoal.HasDestination = true;
        return currentGoal;
    }
    static Goal CreateLevelGoal(const QuestEntity& quest) {
        // Target packs zone and level into one value, so it cannot serve as a count. Progress is 0
        // or 1 of 1 instead.
        const auto [zone, level] = QuestLevel::Unpack(quest.Target);
        const bool isReached = Save::Quest.CheckPassLevel(quest.Target);
        return {.Text = Tr("Quest/" + GetEnumName(quest.Type), level, zone), .Current = isReached, .Target = 1};
    }
    static Goal CreateCountGoal(const QuestEntity& quest) {
        return {.Text = FormatGoalText("Quest/" + GetEnumName(quest.Type), quest.Target),
                .Current = uint64_t(Save::Quest.DicQuestValue[quest.Type]),
                .Target = uint64_t(quest.Target)};
    }
};
COMPONENT(UIProgressQuest);
}  // namespace
