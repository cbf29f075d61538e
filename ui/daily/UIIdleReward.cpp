// The panel with the idle rewards, which accumulate over time. The player can claim them, or double them in ClaimPopup.
// The quick claim is another panel. It grants the rewards of several hours at once.
#include "ui/daily/UIIdleReward.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "panels/UISceneLoader.h"
#include "save/store/IdleReward.h"

COMPONENT(UIIdleReward, UIBackableView);

namespace {
bool HasQuickClaim() {
    return Save::IdleReward.GetRemainingClaims(PaymentMethod::Diamond) > 0 ||
           Save::IdleReward.GetRemainingClaims(PaymentMethod::Ads) > 0;
}

void SetButtonEnabled(Button& button, bool isEnabled) {
    button.Interactable = isEnabled;
    button.GetComponent<Box>()->Grey = !isEnabled;
}
}  // namespace

void UIIdleReward::Show() {
    UIBackableView::Show();
    rewards.Reset();
    RunWhileOpen(RefreshEverySecond());
}

Routine UIIdleReward::RefreshEverySecond() {
    while (true) {
        Refresh();
        co_await Seconds(1);
    }
}

void UIIdleReward::Refresh() {
    ShowAccumulatedTime();
    rewards.Show(*lootContent);
    empty->SetActive(Save::IdleReward.GetAccumulatedReward().empty());
    UpdateButtons();
}

void UIIdleReward::ShowAccumulatedTime() {
    constexpr int minutesPerHour = 60;
    const int maxMinutes = Save::IdleReward.GetMaxRewardMinutes();
    const TimeSpan accumulatedTime =
        std::clamp(Save::IdleReward.GetTimeSinceLastClaim(), TimeSpan(), TimeSpan::FromMinutes(maxMinutes));
    const std::string formattedTime = MathHelper::FormatHoursMinutesAndSeconds(int(accumulatedTime.TotalSeconds()));
    AccumulatedTime().SetText(Tr("ONLINE_IN") + " " +
                              TextMeshUtility::ChangeColor(formattedTime, TextMeshUtility::CountdownColor));
    MaxTime().SetTerm("Max Time Idle {0} hours", {Value(maxMinutes / minutesPerHour)});
    AccumulatedTimeBar().SetValueImmediately(float(accumulatedTime.TotalMinutes()), float(maxMinutes));
}

void UIIdleReward::UpdateButtons() {
    const bool canClaim = Save::IdleReward.GetAccumulatedMinutes() >= IdleRewardCollectionSave::MinMinutes;
    SetButtonEnabled(ClaimButton(), canClaim);
    ClaimDot().SetActive(Save::IdleReward.HasReachedMaxReward());
    SetButtonEnabled(QuickClaimButton(), HasQuickClaim());
    QuickClaimDot().SetActive(HasQuickClaim());
}

void UIIdleReward::ClaimOrOfferToDouble() {
    const bool canDoubleRewards = Save::QuickClaimDouble.GetRemainingClaims(PaymentMethod::Ads) > 0;
    if (canDoubleRewards) {
        OpenPanel("ClaimPopup");
    } else {
        ClaimAccumulatedRewards(/*shouldDouble=*/false);
        Refresh();
    }
}

void UIIdleReward::OpenQuickClaim() {
    if (HasQuickClaim()) OpenPanel("QuickClaimUI");
}
