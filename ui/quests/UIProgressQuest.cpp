// Displays the current chapter quest in the menu. Chapter quests must be completed in order.
#include "panels/RecordView.h"
#include "panels/rewards/Rewards.h"
#include "save/quests/Quest.h"
#include "ui/menu/Destination.h"
#include "ui/quests/Goal.h"

namespace {
Destination GetDestination(QuestType quest) {
    using enum QuestType;
    if (quest == BuySilverChest) return Destination::SilverChest;
    if (quest == BuyGoldenChest) return Destination::RoyalChest;
    if (quest == UpgradeEquipment) return Destination::Hero;
    return quest == UpgradeHero ? Destination::HeroUpgrade : Destination::Play;
}

class UIProgressQuest : public RecordView<>, public GoalList {
public:
    UIGoal* goal = nullptr;
    FIELDS(goal)

    void ClaimGoalReward(int id) override {
        const QuestEntity& quest = Base::Quest[id];
        if (!GetCurrentGoal().CanClaim()) return;
        if (id + 1 < Base::Quest.size()) Save::Quest.NextQuest();
        else Save::Quest.isTakeAll = true;
        Save::MarkRecordsChanged();
        Rewards::GrantAndShow(quest.Rewards, "Progress Quest");
    }

    void OpenGoalDestination(int id) override { OpenDestination(GetDestination(Base::Quest[id].Type)); }

private:
    void Redraw() override { goal->ShowGoal(GetCurrentGoal()); }

    // Returns the current quest. Quests to pass a level have a target of 1. All other quests count player actions.
    Goal GetCurrentGoal() const {
        const QuestEntity& quest = Base::Quest[Save::Quest.id];
        Goal result{.Id = quest.Id,
                    .Rewards = {quest.Rewards.front()},
                    .IsClaimed = Save::Quest.isTakeAll,
                    .HasDestination = true};
        std::string term = "Quest/" + GetEnumName(quest.Type);
        if (quest.Type == QuestType::PassLevel) {
            int zone = quest.Target / QuestZone, level = quest.Target % QuestZone;
            result.Text = Tr(term, level, zone);
            result.Current = Save::Quest.CheckPassLevel(quest.Target);
            result.Target = 1;
        } else {
            result.Text = FormatGoalText(term, quest.Target);
            result.Current = uint64_t(Save::Quest.DicQuestValue[quest.Type]);
            result.Target = uint64_t(quest.Target);
        }
        return result;
    }
};
COMPONENT(UIProgressQuest)
}  // namespace
