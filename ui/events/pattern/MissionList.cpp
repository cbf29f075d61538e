#include "engine/screen/FillRows.h"
#include "panels/dialogs/ShowToast.h"
#include "save/Loot.h"
#include "ui/events/pattern/EventDestinations.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/quests/Goal.h"

namespace {
// The page with the missions of an event.
class MissionList : public EventPart<>, public GoalList {
public:
    Object* content = nullptr;
    const Template* itemPrb = nullptr;
    FIELDS(content, itemPrb)

    void ClaimGoalReward(int id) override {
        if (!GetSpec().Window.IsActive()) return ShowToast("End_Event");
        GetSpec().Missions.ClaimReward(id);
    }

    void OpenGoalDestination(int id) override {
        if (!GetSpec().Window.IsActive()) return ShowToast("End_Event");
        const MissionBoard& board = GetSpec().Missions;
        std::vector<EventMission> missions = board.GetMissions();
        board.OnGoPressed(id);
        OpenDestination(std::ranges::find(missions, id, &EventMission::Id)->TargetScreen,
                        *Owner().FindComponentInParents<EventPanel>());
    }

private:
    void Redraw() override {
        FillRows(*content, *itemPrb, GetSpec().Missions.GetSortedMissions(),
                 [this](UIGoal& row, const EventMission& mission) {
                     row.ShowGoal({.Id = mission.Id,
                                   .Text = FormatGoalText(mission.Term, uint64_t(mission.Target)),
                                   .Current = uint64_t(mission.Value),
                                   .Target = uint64_t(mission.Target),
                                   .Rewards = Utils::GetDisplayedRewards({mission.Reward}, mission.IsDone),
                                   .IsClaimed = mission.IsDone,
                                   .HasDestination = mission.TargetScreen != Destination::None});
                     if (mission.IsDone && GetSpec().Missions.IsTiered) row.txtProgress->SetTerm("Max");
                 });
    }
};
COMPONENT(MissionList)
}  // namespace
