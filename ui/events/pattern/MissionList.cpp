/*
 * Lists an event's missions and carries out what the player requests for them. Redraw() fills the
 * rows in the order of GetSortedMissions(), and ShowMission() converts a mission into the goal
 * that its row displays. ClaimGoalReward() and OpenScreenForGoal() check the event window at each
 * call, because the event can end while the list is visible.
 */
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

    void ClaimGoalReward(int missionId) override {
        if (GetSpec().Window.IsActive()) GetSpec().Missions.ClaimReward(missionId);
        else ShowToast("End_Event");
    }

    void OpenScreenForGoal(int missionId) override {
        if (GetSpec().Window.IsActive()) OpenMissionDestination(missionId);
        else ShowToast("End_Event");
    }

private:
    void OpenMissionDestination(int missionId) {
        const MissionBoard& board = GetSpec().Missions;
        // The iterator below points into this local vector, which must therefore live until
        // TargetScreen has been read. `missionId` must belong to a mission of this board.
        const std::vector<EventMission> missions = board.GetMissions();
        const auto mission = std::ranges::find(missions, missionId, &EventMission::Id);
        board.OnGoPressed(missionId);
        ClosePanelAndOpenScreen(*Owner().FindComponentInParents<EventPanel>(), mission->TargetScreen);
    }

    void Redraw() override {
        auto showMission = [this](UIGoal& row, const EventMission& mission) { ShowMission(row, mission); };
        FillRows(*content, *itemPrb, GetSpec().Missions.GetSortedMissions(), showMission);
    }

    void ShowMission(UIGoal& row, const EventMission& mission) {
        row.ShowGoal({.Id = mission.Id,
                      .Text = FormatGoalText(mission.Term, uint64_t(mission.Target)),
                      .Current = uint64_t(mission.Value),
                      .Target = uint64_t(mission.Target),
                      .Rewards = Utils::GetDisplayedRewards({mission.Reward}, mission.IsFullyClaimed),
                      .IsClaimed = mission.IsFullyClaimed,
                      .HasDestination = mission.TargetScreen != MenuScreen::None});
        // A fully claimed mission on a board without tiers keeps the progress text that ShowGoal()
        // has given it.
        const bool hasReachedAllTiers = GetSpec().Missions.IsTiered && mission.IsFullyClaimed;
        if (hasReachedAllTiers) row.txtProgress->SetTerm("Max");
    }
};
COMPONENT(MissionList);
}  // namespace
