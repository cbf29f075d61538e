#include "ui/events/rookie/UIRookie.h"

#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/quests/Rookie.h"
#include "ui/events/rookie/UIRewardRookie.h"
#include "ui/menu/Destination.h"

COMPONENT(UIRookie, UIBackableView)

namespace {
using enum RookieMissionType;
RookieSave& save = Save::Rookie;

Destination GetDestination(RookieMissionType type) {
    if (type == CompleteZone || type == KillEnemy) return Destination::Play;
    if (type == EvolutionEquipment || type == UpgradeEquipment) return Destination::Hero;
    if (type == OpenGoldenChest) return Destination::Chests;
    return type == CountArtifact ? Destination::Artifacts : Destination::None;
}

std::string FormatTitle(const RookieMissionProgress& step) {
    std::string term = "Rookie_Mission/" + GetEnumName(step.Mission->Type);
    if (step.Mission->Type != UpgradeEquipment) return FormatGoalText(term, uint64_t(step.Target));
    return Tr(step.Target == 1 ? term + "/1" : term, step.Target, step.RequiredLevel);
}

// A row with a mission and the points that it earns.
class UIRookieItem : public Component {
public:
    Text* txtPoint = nullptr;
    FIELDS(txtPoint)

    void Set(const RookieMissionProgress& step, int day) {
        const RookieMissionEntity& mission = *step.Mission;
        bool hasDestination = GetDestination(mission.Type) != Destination::None;
        txtPoint->SetText(std::to_string(mission.Point[day]));
        GetComponent<UIGoal>()->ShowGoal({.Id = int(mission.Type),
                                          .Text = FormatTitle(step),
                                          .Current = uint64_t(step.Value),
                                          .Target = uint64_t(step.Target),
                                          .Rewards = {mission.Reward[day].value()},
                                          .IsClaimed = step.IsReceived,
                                          .HasDestination = hasDestination,
                                          .IsAchievement = !hasDestination});
    }
};
COMPONENT(UIRookieItem)
}  // namespace

void UIRookie::OnWake() {
    RecordView::OnWake();
    save.OnMenuOpened();
}

void UIRookie::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    Redraw();
    RunWhileOpen(UpdateEverySecond());
}

void UIRookie::Redraw() {
    ShowMissions();
    SetReward();
}

void UIRookie::Active(int day) {
    if (day == selectedDay) return;
    selectedDay = day;
    ShowMissions();
    dsv->SetOffset(0);
}

void UIRookie::ClaimGoalReward(int goalId) {
    for (const RookieMissionProgress& step : save.GetMissionsOfDay(selectedDay)) {
        if (int(step.Mission->Type) != goalId || !step.CanClaim()) continue;
        save.Receive(*step.Mission, selectedDay);
        Save::MarkRecordsChanged();
        On::ReceivedMissionRookie.Post(selectedDay);
        Rewards::GrantAndShow({step.Mission->Reward[selectedDay].value()}, "");
    }
}

void UIRookie::OpenGoalDestination(int goalId) {
    Hide();
    OpenDestination(GetDestination(RookieMissionType(goalId)));
}

void UIRookie::ShowMissions() {
    for (int day = 0; day < int(tabs.size()); day++) tabs[day]->Set(day, day == selectedDay);
    std::vector<RookieMissionProgress> steps = save.GetMissionsOfDay(selectedDay);
    std::ranges::stable_sort(steps, {}, &RookieMissionProgress::IsReceived);
    FillRows(*missions, *itemPrb, steps,
             [this](UIRookieItem& item, const RookieMissionProgress& step) { item.Set(step, selectedDay); });
}

// Places the rewards alternately above and below the progress bar, at the position of the required points. The last
// reward is at the end of the bar.
void UIRookie::SetReward() {
    int maxPoints = Base::GetMaxRookiePoints();
    txtPoint->SetText(std::to_string(save.Point));
    imgProgress->SetValue(float(save.Point), float(maxPoints));
    FillRows(container->Owner(), *rewardPrb, Base::RookieReward,
             [this, maxPoints](UIRewardRookie& reward, const RookieRewardEntity& milestone) {
                 Box& box = *reward.GetComponent<Box>();
                 float offsetY = milestone.Id % 2 == 0 ? -container->H / 2 : container->H / 2;
                 box.X = (float(milestone.Point) / float(maxPoints) - .5f) * container->W;
                 bool isLast = milestone.Point == maxPoints;
                 box.Y = isLast ? 0 : offsetY;
                 reward.line->Y = -box.Y;
                 reward.line->Owner().SetActive(!isLast);
                 reward.Set(milestone);
             });
}

Routine UIRookie::UpdateEverySecond() {
    while (save.IsActive()) {
        std::string timeLeft = save.FormatTimeLeft();
        txtTime->SetText(timeLeft);
        clock->SetActive(!timeLeft.empty());
        co_await Seconds(1);
    }
    ShowToast("End_Event");
    Hide();
}
