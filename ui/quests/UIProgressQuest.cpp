// The chain of chapter quests: the one that is on stands in the menu.
#include "panels/RecordView.h"
#include "panels/rewards/Rewards.h"
#include "save/quests/Quest.h"
#include "ui/menu/Destination.h"
#include "ui/quests/Goal.h"

namespace {
Destination WayOf(QuestType quest) {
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

    void Claim(int id) override {
        const QuestEntity& quest = Base::Quest[id];
        if (!Now().CanClaim()) return;
        if (id + 1 < Base::Quest.size()) Save::Quest.NextQuest();
        else Save::Quest.isTakeAll = true;
        Save::MarkChanged();
        Rewards::Grant(quest.Rewards, "Progress Quest");
    }

    void OpenDestinationOf(int id) override { OpenDestination(WayOf(Base::Quest[id].Type)); }

private:
    void Redraw() override { goal->Set(Now()); }

    // A level is passed or not; everything else is counted.
    Goal Now() const {
        const QuestEntity& quest = Base::Quest[Save::Quest.id];
        Goal now{.Id = quest.Id,
                 .Rewards = {quest.Rewards.front()},
                 .IsClaimed = Save::Quest.isTakeAll,
                 .HasDestination = true};
        std::string term = "Quest/" + NameOf(quest.Type);
        if (quest.Type == QuestType::PassLevel) {
            int zone = quest.Target / QuestZone, level = quest.Target % QuestZone;
            now.Text = Tr(term, level, zone);
            now.Current = Save::Quest.CheckPassLevel(quest.Target);
            now.Target = 1;
        } else {
            now.Text = FormatGoalText(term, quest.Target);
            now.Current = uint64_t(Save::Quest.DicQuestValue[quest.Type]);
            now.Target = uint64_t(quest.Target);
        }
        return now;
    }
};
COMPONENT(UIProgressQuest)
}  // namespace
