// The chain of chapter quests: the one that is on stands in the menu.
#include "engine/device/Language.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/UIReward.h"
#include "save/quests/Quest.h"
#include "ui/menu/Way.h"
#include "ui/quests/Goal.h"

namespace {
Way WayOf(QuestType quest) {
    using enum QuestType;
    if (quest == BuySilverChest) return Way::SilverChest;
    if (quest == BuyGoldenChest) return Way::RoyalChest;
    if (quest == UpgradeEquipment) return Way::Hero;
    return quest == UpgradeHero ? Way::HeroUpgrade : Way::Play;
}

class UIProgressQuest : public Component, public GoalList {
public:
    UIGoal* goal = nullptr;
    FIELDS(goal)

    void Claim(int id) override {
        const QuestEntity& quest = Base::Quest[id];
        if (!Now().CanClaim()) return;
        if (id + 1 < Base::Quest.size()) Save::Quest.NextQuest();
        else Save::Quest.isTakeAll = true;
        Save::Changed();
        Panel<UIReward>().ShowReward(quest.Rewards, true, "Progress Quest");
        UpdateInfo();
    }

    void Go(int id) override { Follow(WayOf(Base::Quest[id].Type)); }

protected:
    void OnWake() override { Listen(On::LanguageChanged, &UIProgressQuest::UpdateInfo); }
    void OnEnable() override { UpdateInfo(); }

private:
    void UpdateInfo() { goal->Set(Now()); }

    // A level is passed or not; everything else is counted.
    Goal Now() const {
        const QuestEntity& quest = Base::Quest[Save::Quest.id];
        bool isLevel = quest.Type == QuestType::PassLevel;
        std::string term = "Quest/" + NameOf(quest.Type);
        return {.Id = quest.Id,
                .Text = isLevel ? Tr(term, quest.Target % QuestZone, quest.Target / QuestZone)
                                : WordGoal(term, quest.Target),
                .Current = isLevel ? Save::Quest.CheckPassLevel(quest.Target)
                                   : uint64_t(Save::Quest.DicQuestValue[quest.Type]),
                .Target = isLevel ? 1 : uint64_t(quest.Target),
                .Rewards = {quest.Rewards.front()},
                .IsTaken = Save::Quest.isTakeAll,
                .HasWay = true};
    }
};
COMPONENT(UIProgressQuest)
}  // namespace
