#include "engine/screen/FillRows.h"
#include "panels/dialogs/Tell.h"
#include "save/Loot.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/events/pattern/Ways.h"
#include "ui/quests/Goal.h"

namespace {
// The page with an event's missions.
class MissionList : public EventPart<>, public GoalList {
public:
    Object* content = nullptr;
    const Template* itemPrb = nullptr;
    FIELDS(content, itemPrb)

    void Claim(int id) override {
        if (!Spec().Window.IsOn()) return Tell("End_Event");
        Spec().Missions.Claim(id);
    }

    void Go(int id) override {
        if (!Spec().Window.IsOn()) return Tell("End_Event");
        const MissionBoard& board = Spec().Missions;
        std::vector<EventMission> missions = board.Rows();
        board.Gone(id);
        Follow(std::ranges::find(missions, id, &EventMission::Id)->Leads, *Owner().FindInParents<EventPanel>());
    }

private:
    void Redraw() override {
        FillRows(*content, *itemPrb, Spec().Missions.Sorted(), [this](UIGoal& row, const EventMission& mission) {
            row.Set({.Id = mission.Id,
                     .Text = WordGoal(mission.Term, uint64_t(mission.Target)),
                     .Current = uint64_t(mission.Value),
                     .Target = uint64_t(mission.Target),
                     .Rewards = Utils::GetDisplayedRewards({mission.Reward}, mission.IsDone),
                     .IsTaken = mission.IsDone,
                     .HasWay = mission.Leads != Way::None});
            if (mission.IsDone && Spec().Missions.IsTiered) row.txtProgress->SetTerm("Max");
        });
    }
};
COMPONENT(MissionList)
}  // namespace
