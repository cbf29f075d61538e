// The panel of the rookie event: a tab for each day with its missions, and a progress bar for the points that the
// missions earn. The rewards beside the bar belong to certain numbers of points.
#include "ui/events/rookie/UIRookie.h"

#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/quests/Rookie.h"
#include "ui/events/rookie/UIRewardRookie.h"
#include "ui/menu/Destination.h"

COMPONENT(UIRookie, UIBackableView);

namespace {
using enum RookieMissionType;

MenuScreen GetDestination(RookieMissionType type) {
    if (type == CompleteZone || type == KillEnemy) return MenuScreen::Play;
    if (type == EvolutionEquipment || type == UpgradeEquipment) return MenuScreen::Hero;
    if (type == OpenGoldenChest) return MenuScreen::Chests;
    return type == CountArtifact ? MenuScreen::Artifacts : MenuScreen::None;
}

std::string FormatMissionText(const RookieMissionProgress& progress) {
    const RookieMissionType type = progress.Mission->Type;
    const std::string term = "Rookie_Mission/" + GetEnumName(type);
    if (type != UpgradeEquipment) return FormatGoalText(term, uint64_t(progress.Target));
    const std::string singularTerm = term + "/1";
    return Tr(progress.Target == 1 ? singularTerm : term, progress.Target, progress.RequiredLevel);
}

// A row with a mission and the points that it earns.
class UIRookieItem : public Component {
public:
    Text* txtPoint = nullptr;
    FIELDS(txtPoint)

    void Set(const RookieMissionProgress& progress, int day) {
        const RookieMissionEntity& mission = *progress.Mission;
        const LootData& reward = mission.Reward[day].value();  // set on each day that has the mission
        const bool hasDestination = GetDestination(mission.Type) != MenuScreen::None;
        txtPoint->SetText(std::to_string(mission.Point[day]));
        GetComponent<UIGoal>()->ShowGoal({.Id = int(mission.Type),
                                          .Text = FormatMissionText(progress),
                                          .Current = uint64_t(progress.Value),
                                          .Target = uint64_t(progress.Target),
                                          .Rewards = {reward},
                                          .IsClaimed = progress.IsReceived,
                                          .HasDestination = hasDestination,
                                          .ShowsDisabledClaimButton = !hasDestination});
    }
};
COMPONENT(UIRookieItem);
}  // namespace

void UIRookie::OnWake() {
    RecordView::OnWake();
    Save::Rookie.OnMenuOpened();
}

void UIRookie::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    Redraw();
    RunWhileOpen(UpdateEverySecond());
}

void UIRookie::Redraw() {
    ShowMissions();
    ShowPointsAndRewards();
}

void UIRookie::Active(int dayToShow) {
    if (dayToShow == selectedDay) return;
    selectedDay = dayToShow;
    ShowMissions();
    dsv->SetOffset(0);
}

void UIRookie::ClaimGoalReward(int goalId) {
    const std::vector<RookieMissionProgress> missionsOfDay = Save::Rookie.GetMissionsOfDay(selectedDay);
    const auto progress = std::ranges::find_if(
        missionsOfDay, [goalId](const RookieMissionProgress& other) { return int(other.Mission->Type) == goalId; });
    if (progress == missionsOfDay.end() || !progress->CanClaim()) return;
    const RookieMissionEntity& mission = *progress->Mission;
    Save::Rookie.Receive(mission, selectedDay);  // marks the mission as claimed and adds its points
    Save::MarkRecordsChanged();
    On::ReceivedMissionRookie.Post(selectedDay);
    Rewards::GrantAndShow({mission.Reward[selectedDay].value()});
}

void UIRookie::OpenScreenForGoal(int goalId) {
    Hide();
    OpenMenuScreen(GetDestination(RookieMissionType(goalId)));
}

void UIRookie::ShowMissions() {
    for (int day = 0; day < int(tabs.size()); day++) tabs[day]->Set(day, day == selectedDay);
    std::vector<RookieMissionProgress> missionsOfDay = Save::Rookie.GetMissionsOfDay(selectedDay);
    std::ranges::stable_sort(missionsOfDay, {}, &RookieMissionProgress::IsReceived);  // claimed missions last
    auto showMission = [this](UIRookieItem& row, const RookieMissionProgress& progress) {
        row.Set(progress, selectedDay);
    };
    FillRows(*missions, *itemPrb, missionsOfDay, showMission);
}

void UIRookie::ShowPointsAndRewards() {
    txtPoint->SetText(std::to_string(Save::Rookie.Point));
    imgProgress->SetValue(float(Save::Rookie.Point), float(Base::GetMaxRookiePoints()));
    auto showReward = [this](UIRewardRookie& rewardView, const RookieRewardEntity& reward) {
        PlaceReward(rewardView, reward);
        rewardView.Set(reward);
    };
    FillRows(container->Owner(), *rewardPrb, Base::RookieReward, showReward);
}

// Places a reward beside the progress bar, at the position of its required points. Neighbors alternate between the
// upper and the lower side, so that they do not overlap. The last reward is at the end of the bar.
void UIRookie::PlaceReward(UIRewardRookie& rewardView, const RookieRewardEntity& reward) {
    const int maxPoints = Base::GetMaxRookiePoints();
    const bool isLastReward = reward.Point == maxPoints;
    const bool isAboveBar = reward.Id % 2 == 0;  // the IDs are consecutive
    const float offsetFromBar = isAboveBar ? -container->H / 2 : container->H / 2;
    Box& box = *rewardView.GetComponent<Box>();
    box.X = (float(reward.Point) / float(maxPoints) - .5f) * container->W;
    box.Y = isLastReward ? 0 : offsetFromBar;
    rewardView.line->Y = -box.Y;
    rewardView.line->Owner().SetActive(!isLastReward);
}

Routine UIRookie::UpdateEverySecond() {
    while (Save::Rookie.IsActive()) {
        const std::string timeLeft = Save::Rookie.FormatTimeLeft();
        txtTime->SetText(timeLeft);
        clock->SetActive(!timeLeft.empty());
        co_await Seconds(1);
    }
    ShowNotice("End_Event");
    Hide();
}
